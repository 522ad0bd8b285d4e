#pragma once

#include <array>
#include <cstdint>

struct _USER_DATA;

/// What the own character would wear to have the highest battle power: the serials for the first ten equipment slots, or
/// 0 where it has nothing.
std::array<int32_t, 10> BestEquipment(const _USER_DATA& user);
/// It does so already.
bool WearsBest(const _USER_DATA& user);

#pragma once

#include <array>
#include <cstdint>

struct _USER_DATA;

/// Returns the serials of the items with the highest battle power for the first ten equipment slots. 0: no item.
std::array<int32_t, 10> BestEquipment(const _USER_DATA& user);
/// Whether the first ten equipment slots hold the items that BestEquipment() returns.
bool WearsBest(const _USER_DATA& user);

#pragma once

#include <array>
#include <cstdint>

struct _USER_DATA;

/// Chooses the player's equipment by battle power and set bonuses. Returns the item serials for the first ten equipment slots,
/// or 0 for a slot without an item.
std::array<int32_t, 10> BestEquipment(const _USER_DATA& user);
/// Whether the first ten equipment slots hold the items that BestEquipment() returns.
bool WearsBest(const _USER_DATA& user);

#pragma once

// The server sends the new size of a stack; the player sees the difference.

#include "engine/Slots.h"
#include "net/protocol/records/Items.h"

#include <vector>

struct _USER_DATA;

/// Returns the items of a reward, currencies first. Can be called before the items are added to the inventory, or directly
/// afterwards. An item count of 0 means that the count is unknown.
std::vector<Held<_ITEM_DATA>> GetGained(_REWARD_DATA reward);
/// Stores the current counts of the items whose count differs in `newer`, for GetGained(). Call it before `newer` replaces the
/// player's record.
void RememberCounts(const _USER_DATA& newer);

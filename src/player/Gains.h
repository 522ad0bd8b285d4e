#pragma once

// The server tells of a stack that has grown how many there are now, and the player is shown by how many.

#include "engine/Slots.h"
#include "net/protocol/records/Items.h"

#include <vector>

struct _USER_DATA;

/// All that a reward brought, currencies first: also when it is in the bag already. The count is 0 if nobody knows what
/// was there before.
std::vector<Held<_ITEM_DATA>> GetGained(_REWARD_DATA reward);
/// Before the own record takes the place of an older one: what has come meanwhile can be shown later.
void RememberCounts(const _USER_DATA& newer);

#pragma once

#include "server/Rewards.h"

#include <cstdint>

namespace server
{
/// Draws a random item from a loot box (gacha, `_TABLE_ITEM_PACK_CLASS`). Throws Refusal for an unknown id.
Reward drawFrom(int32_t pack);
} // namespace server

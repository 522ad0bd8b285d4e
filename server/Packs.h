#pragma once

#include "server/Rewards.h"

#include <cstdint>

namespace server
{
/// One thing out of a pack of which the shop sells draws (`_TABLE_ITEM_PACK_CLASS`). Refuses what is none.
Reward drawFrom(int32_t pack);
} // namespace server

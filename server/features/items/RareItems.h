#pragma once

#include "net/protocol/records/User.h"

#include <span>

namespace server
{
class Player;

/// How a player got a rare item. The values are the message ids of the announcements.
enum class ItemSource : int32_t { Dropped = 10501, Drawn, Made };

/// Announces the best of these items, if it is rare enough.
void announceRareItem(const Player& finder, ItemSource how, std::span<const _ITEM_DATA> things);
} // namespace server

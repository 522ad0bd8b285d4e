#pragma once

#include "net/protocol/records/User.h"

#include <span>

namespace server
{
class Player;

/// How a player has come by something: the number of the notice.
enum class ItemSource : int32_t { Dropped = 10501, Drawn, Made };

/// Everybody reads of the best of these things, if it is rare for that.
void announceRareItem(const Player& finder, ItemSource how, std::span<const _ITEM_DATA> things);
} // namespace server

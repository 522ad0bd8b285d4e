#pragma once

#include "net/protocol/records/Creatures.h"

namespace server
{
class Player;

/// Returns the public record of a player, without private data such as gold. `isNear`: includes the position.
_CREATURE_PC publicRecordOf(const Player& player, bool isNear = true);
std::array<int32_t, +ePOINT::TOTAL_POINT> pointsForOthers(const Player& player);
} // namespace server

#pragma once

#include "net/protocol/records/Creatures.h"

namespace server
{
class Player;

/// A player as others see him who are in the same zone, or elsewhere. What he has is not for them.
_CREATURE_PC publicRecordOf(const Player& player, bool isNear = true);
std::array<int32_t, +ePOINT::TOTAL_POINT> pointsForOthers(const Player& player);
} // namespace server

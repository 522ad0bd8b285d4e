#include "server/player/PublicRecord.h"

#include "server/player/Player.h"

namespace server
{
_CREATURE_PC publicRecordOf(const Player& player, bool isNear)
{
    _CREATURE_PC looks = player.creature();
    looks.nPoint = pointsForOthers(player);
    if (!isNear) looks.Move = {.nZone = looks.Move.nZone};
    return looks;
}

std::array<int32_t, +ePOINT::TOTAL_POINT> pointsForOthers(const Player& player)
{
    using enum ePOINT;
    std::array<int32_t, +TOTAL_POINT> points{};
    for (const ePOINT point : {HP, MP, LEVEL, GRADE, PVPMODE, BUTCHERPOINT})
        points[+point] = player.record.nPoint[+point];
    return points;
}
} // namespace server

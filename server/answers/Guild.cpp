// Guilds, and their dungeon.

#include "net/protocol/packets/Manor.h"
#include "server/Answer.h"
#include "server/Zone.h"
#include "tables/rows/CreatureRows.h"
#include "tables/rows/ZoneRows.h"

using namespace server;

ANSWER(_PACKET_REQUEST_MUNPA_DUNGEON_INFO, _PACKET_RESPONSE_MUNPA_DUNGEON_INFO)
{
    constexpr int32_t bossGrade = 6, isOpen = 1;
    // The first row found is used, whichever guild the player belongs to.
    const auto zones = player.service.tables.Query("dwZoneType = {0}", player.service.tables.mTableZone,
                                                   +eZONETYPE::ZONETYPE_MUNPA_DUNGEON);
    if (zones.empty()) throw Refusal{ErrorCode::ERROR_ZONE_NOT_EXIST};
    reply.MunpaDungeon.nDungeonID = zones[0]->dwID;
    reply.MunpaDungeon.nDungeonLevel = 1;
    reply.MunpaDungeon.nState = isOpen;
    // Rounding up keeps a living boss above zero: 1 of 1000 points is 0.1 percent and is sent as
    // 1. With several creatures of this grade the last one counts; with none, nBossHP keeps its
    // initial value.
    for (const auto& [sequence, creature] : player.service.zone(zones[0]->dwID).creatures)
        if (creature.row->dwGrade == bossGrade) // its health in percent
            reply.MunpaDungeon.nBossHP = static_cast<int32_t>(std::ceil(
                100.0f * static_cast<float>(creature.points[0]) / creature.abilities[+eABILITY::HEALTH_POINT]));
}

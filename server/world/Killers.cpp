// Warnings about murderers in the zone.

#include "server/world/Killers.h"
#include "net/protocol/packets/World.h"
#include "server/net/Answer.h"
#include "server/world/Zone.h"
#include "tables/rows/CreatureRows.h"

using namespace server;

namespace
{
/// Returns the warning for the player's number of murders. Null if there are too few.
const _TABLE_PVP* dangerOf(const Player& player)
{
    // Among the rows that the player's points reach, the highest wins: with rows 10, 50 and 100, a
    // player with 70 points gets row 50.
    const auto rows = player.service.tables.Query("dwID <= {0} and dwAlramType > 0", player.service.tables.mTablePvp,
                                                  player.record.nPoint[+ePOINT::BUTCHERPOINT]);
    return rows.empty() ? nullptr : *std::ranges::max_element(rows, {}, &_TABLE_PVP::dwID);
}

_PACKET_BROADCAST_APPEAR_BUTCHER news(const Player& killer, const _TABLE_PVP& danger)
{
    // The same packet starts and ends a warning: nType is 1 while the killer is in the zone and 0
    // after leaving.
    return {.nType = killer.isInZone,
            .nButcherPlayerID = static_cast<int32_t>(killer.record.dwPlayerID),
            .nPoint = danger.dwID,
            .szNickName = killer.record.szNickName.view()};
}
} // namespace

void server::announceKiller(Player& player)
{
    if (const auto* danger = dangerOf(player)) player.zone().send(news(player, *danger), &player);
}

// Complements announceKiller(), which reaches only players who are present at that time: whoever
// asks gets one packet for each other murderer in the zone.
HEAR(_PACKET_REQUEST_ZONE_BUTCHER)
{
    for (const Player* other : player.zone().players())
        if (const auto* danger = dangerOf(*other); danger && other != &player) player.send(news(*other, *danger));
}

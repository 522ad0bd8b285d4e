/*
 * Fills a private dungeon with the monster that the player has selected, and tells players without
 * the permit's aura to leave.
 */
#include "server/world/HuntingGround.h"

#include "net/protocol/Constants.h"
#include "net/protocol/packets/World.h"
#include "server/GameService.h"
#include "tables/rows/CreatureRows.h"
#include "tables/rows/KindOfCreature.h"

#include <algorithm>

namespace server
{
bool HuntingGround::hasPermit(const Player& player)
{
    return std::ranges::count(player.record.AuraData, Define::VIP_DUNGEON_ARUA, &_AURA_DATA::nAuraID) > 0;
}

void HuntingGround::enter(Player& player)
{
    constexpr int32_t places = 0, placeOfBoss = -1; // wave numbers of the spawn points
    const _TABLE_CREATURE* const prey = service.tables.mTableCreature.Find(player.prey);
    // Spawns only while there are no creatures, so that the next player to enter does not double
    // the wave. An unknown prey id spawns nothing.
    if (creatures.empty() && prey) spawnWave(isBoss(prey->dwGrade) ? placeOfBoss : places, prey);
    Dungeon::enter(player);
}

void HuntingGround::countSecond()
{
    Dungeon::countSecond();
    // Repeats the packet at each count until the player has left or has a permit again.
    for (Player* player : players())
        if (!hasPermit(*player)) player->send(_PACKET_BROADCAST_DUNGEON_EXIT{});
}
} // namespace server

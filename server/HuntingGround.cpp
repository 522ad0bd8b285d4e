/*
 * Settles a private dungeon with the player's prey when he enters, and with each counted second
 * tells those whose permit aura is gone to leave.
 */
#include "server/HuntingGround.h"

#include "net/protocol/Constants.h"
#include "net/protocol/packets/World.h"
#include "server/GameService.h"

#include <algorithm>

namespace server
{
bool HuntingGround::hasPermit(const Player& player)
{
    return std::ranges::count(player.record.AuraData, Define::VIP_DUNGEON_ARUA, &_AURA_DATA::nAuraID) > 0;
}

void HuntingGround::enter(Player& player)
{
    // Creatures that are there already stay, so entering again adds no second set.
    if (creatures.empty()) settle(0, service.tables.mTableCreature.Find(player.prey));
    Dungeon::enter(player);
}

void HuntingGround::countSecond()
{
    Dungeon::countSecond();
    for (Player* player : players())
        if (!hasPermit(*player)) player->send(_PACKET_BROADCAST_DUNGEON_EXIT{});
}
} // namespace server

/*
 * Ranks the fighters of a faction battle and uses that order twice: for the score board that a
 * player asks for, and to name the best fighter of the winning side when the battle ends. The
 * ranking is built anew for each use from the fighters kept by the base class, so later kills need
 * no upkeep here. The outcome goes to the shared list of faction wars, which the web log reads.
 */
#include "server/features/guild/FactionBattle.h"

#include "net/protocol/packets/World.h"
#include "server/GameService.h"
#include "server/SharedState.h"

#include <algorithm>

namespace server
{
/// Returns the fighters, sorted by kills. Omits deleted players.
std::vector<BattleZone::Fighter> FactionBattle::ranking() const
{
    std::vector<Fighter> ranking = fighters;
    std::erase_if(ranking, [this](const Fighter& each) { return !service.character(each.player); });
    std::ranges::stable_sort(ranking, [](const Fighter& a, const Fighter& b) {
        // Negating the kills puts high counts first while deaths still rise: 5 kills with 2 deaths
        // come before 5 with 3, and both before 4 with 0.
        return std::pair(-a.kills, a.deaths) < std::pair(-b.kills, b.deaths);
    });
    return ranking;
}

/// Fills the score board. The first row is the player's own.
void FactionBattle::describe(_PACKET_RESPONSE_FACTION_DUNGEON_STATUS_BOARD& board, const Player& player) const
{
    int32_t rank = 0;
    for (const Fighter& each : ranking()) {
        const Character& character = *service.character(each.player);
        const _ARENA_PLAYER line{.dwPlayerID = each.player,
                                 .nTeam = each.side,
                                 .nKillCount = each.kills,
                                 .nDieCount = each.deaths,
                                 .nLevel = character.level,
                                 .szNickName = character.name.view()};
        (each.side == +eFACTION::FACTION_ORDER ? board.nOrderCount : board.nChaosCount) += each.kills;
        // Row 0 is kept for the asking player, so rank 1 goes to row 1. Fighters beyond the last
        // row still count in the totals, and still see their own rank.
        if (++rank < static_cast<int32_t>(board.ArenaPlayer.size())) board.ArenaPlayer.at(rank) = line;
        if (each.player != player.record.dwPlayerID) continue;
        board.ArenaPlayer[0] = line;
        board.nRanking = rank;
    }
}

void FactionBattle::tellDeath(const Player& victim, const Player& killer)
{
    send(_PACKET_BROADCAST_CREATURE_DIE_FACTION{.nZoneType = +eZONETYPE::ZONETYPE_FACTION_DUNGEON,
                                                .nAttackID = killer.sequence,
                                                .nVictimID = victim.sequence,
                                                .nAttackFaction = killer.record.nClassify,
                                                .nVictimFaction = victim.record.nClassify,
                                                .szAttackName = killer.record.szNickName.view(),
                                                .szVictimName = victim.record.szNickName.view()});
}

void FactionBattle::ended(int32_t winner)
{
    constexpr size_t remembered = 30;
    FactionWar war{.day = service.now().date(), .winner = static_cast<eFACTION>(winner)};
    const auto all = ranking();
    // The ranking is sorted, so the first match is the side's best. If the side has nobody left,
    // name and level keep their defaults.
    if (const auto best = std::ranges::find(all, winner, &Fighter::side); best != all.end()) {
        const Character& character = *service.character(best->player);
        war.bestFighter = character.name.str();
        war.level = character.level;
    }
    auto& wars = service.sharedState->factionWars;
    wars.push_back(std::move(war));
    if (wars.size() > remembered) wars.erase(wars.begin());
}
} // namespace server

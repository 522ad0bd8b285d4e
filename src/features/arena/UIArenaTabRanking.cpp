/*
 * Shows the ranking of the single arena, with the user's own entry in a separate row. Enabling the
 * panel fills that row from local data. `SetData` requests the ranking, and the reply fills the
 * table and then updates the own row.
 */
#include "features/arena/UIArenaTabRanking.h"

#include "device/Analytics.h"
#include "engine/LayoutBuilder.h"
#include "features/arena/ArenaRows.h"
#include "player/User.h"

namespace
{
COMPONENT(UIArenaTabRankingItem)
COMPONENT(UIArenaTabRanking)

/// Returns the player's record of the single arena. If there is none yet, returns a new one with the player's name and level.
_ARENA_DATA ownRecord()
{
    _ARENA_DATA own = ArenaManager::ArenaSingleData();
    // `own` is a copy, so filling in the name and level leaves the stored record unchanged.
    if (own.nPlayerID == 0) ArenaManager::DescribePlayer(own);
    return own;
}
} // namespace

void UIArenaTabRankingItem::SetData(const _ARENA_DATA& data)
{
    rank = data.nRanking;
    uiPlayerInfo->SetData(data, false);
    showArenaRank(rank, spriteRanking, labelRanking);
}

void UIArenaTabRanking::created()
{
    UIInternalBase::created();
    // Sorts by the `rank` member that each row sets in its `SetData`.
    sortRows<UIArenaTabRankingItem>(uiTable, &UIArenaTabRankingItem::rank);
}

void UIArenaTabRanking::enabled()
{
    UIInternalBase::enabled();
    Analytics::LogEvent("arena_single_rankinglist");
    uiTable->repositionLater();
    // Gives the own row content before any reply arrives.
    uiMyRankingItem->SetData(ownRecord());
}

void UIArenaTabRanking::SetData()
{
    requestArenaPlayers("arenaranking", eARENATYPE::ARENATYPE_SINGLE,
                        {this, [this](const std::vector<_ARENA_DATA>& players) {
                             showRows(uiTable, baseRankingItem, players);
                             const auto own = std::ranges::find(players, user().dwPlayerID, &_ARENA_DATA::nPlayerID);
                             uiMyRankingItem->SetData(own == players.end() ? ownRecord() : *own); // as in the list
                         }});
}

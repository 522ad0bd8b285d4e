/*
 * Shows the ranking of the team arena, either overall or within the user's league. The public
 * `SetData` picks the request by `league` and hands the reply to the private overload, which
 * rebuilds the table. `league` must therefore be set before the panel is enabled or filled.
 */
#include "features/arena/UIArenaTabRankingLeague.h"

#include "device/Analytics.h"
#include "engine/LayoutBuilder.h"
#include "features/arena/ArenaRows.h"

namespace
{
COMPONENT(UIArenaTabRankingItem2)
COMPONENT(UIArenaTabRankingLeague)
} // namespace

void UIArenaTabRankingItem2::SetData(const _ARENA_DATA& data, bool league)
{
    rank = league ? data.nCurrentRanking : data.nRanking;
    point = data.nAccumHonorPoint;
    uiPlayerInfo->SetData(data, league);
    ArenaManager::SetArenaInfo(data.nLeague, spriteLeague, labelLeague, spriteNoLeague);
    labelPoint->setText(arenaPointText(point));
    showArenaRank(rank, spriteRanking, labelRanking);
}

void UIArenaTabRankingLeague::created()
{
    UIInternalBase::created();
    // Pairs compare by rank first, then by negated points: at equal rank 2, 1500 points come
    // before 1400.
    sortRows<UIArenaTabRankingItem2>(uiTable,
                                     [](const UIArenaTabRankingItem2& row) { return std::pair(row.rank, -row.point); });
}

void UIArenaTabRankingLeague::enabled()
{
    UIInternalBase::enabled();
    Analytics::LogEvent(league ? "arena_team_ranking_league" : "arena_team_ranking_total");
}

void UIArenaTabRankingLeague::SetData()
{
    // The empty list selects the private overload, which clears old rows and shows the message
    // without a request.
    if (league && ArenaManager::ArenaTeamData().nLeague == 0) return SetData({}); // no league yet this season
    requestArenaPlayers(league ? "arena3vs3_reague_ranking" : "arenaranking", eARENATYPE::ARENATYPE_3VS3,
                        {this, [this](const std::vector<_ARENA_DATA>& players) { SetData(players); }});
}

void UIArenaTabRankingLeague::SetData(const std::vector<_ARENA_DATA>& list)
{
    labelMessage->object()->setActive(list.empty());
    UICommon::DestroyActiveChild(uiTable->object());
    for (const _ARENA_DATA& player : list) baseRankingItem.copy(uiTable->object())->SetData(player, league);
    uiTable->repositionLater();
}

/*
 * Lists the leagues of the team arena with their rewards. The `League` flag from the layout
 * chooses between rewards for reaching a league and those for the season's end, and `started`
 * passes it to every row.
 */
#include "features/arena/UIArenaTabReward2.h"

#include "core/StringMng.h"
#include "device/Analytics.h"
#include "engine/LayoutBuilder.h"
#include "tables/rows/ArenaRows.h"
#include "tables/TableHelper.h"
#include "tables/TableManager.h"
#include "ui/AtlasLink.h"

namespace
{
COMPONENT(UIArenaTabRewardItem2)
COMPONENT(UIArenaTabReward2)
} // namespace

void UIArenaTabRewardItem2::SetReward(const _TABLE_ARENA2_LEAGUE& row, bool league)
{
    constexpr int32_t arenaCoin = 38;
    constexpr uint32_t ofPoints = 779;
    labelName->setText(row.LeagueName());
    AtlasLink::UISprite(spriteIcon, row.dwIcon);
    // For a league, the icon shows arena coins with their amount; for the season, it shows the
    // league's own reward item with a count of 0.
    uiDungeonIcon->SetDataItem(league ? arenaCoin : row.dwLeague_SeasonReward, league ? row.dwLeague_Reward : 0, 0,
                               true);
    labelPoint->setText(StringMng::Format(TableHelper::GetString(ofPoints), row.dwLeague_Exp));
    // The daily icon is optional, so layouts without it skip this step.
    if (uiDungeonIconDaily) uiDungeonIconDaily->SetDataItem(arenaCoin, row.dwLeague_DayLimit, 0, true);
}

void UIArenaTabReward2::enabled()
{
    UIInternalBase::enabled();
    Analytics::LogEvent(League ? "arena_team_reward_league" : "arena_team_reward_season");
}

void UIArenaTabReward2::started()
{
    for (const _TABLE_ARENA2_LEAGUE* row : TableManager::instance()->mTableArena2League.Values())
        uiRewardItem.copy(uiTable->object())->SetReward(*row, League);
    uiTable->repositionLater();
}

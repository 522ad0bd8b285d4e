/*
 * Shows the outcome of a team match: the banner, the league, the points with their change, and the
 * coins earned. The values come from comparing the arena data after the match with the data before
 * it. The two buttons log an event, then leave the arena or open the statistics.
 */
#include "features/arena/UIArenaGameResult2.h"

#include "device/Analytics.h"
#include "engine/LayoutBuilder.h"
#include "features/arena/ArenaManager.h"
#include "tables/rows/ArenaRows.h"
#include "tables/TableManager.h"
#include "ui/NGUIManager.h"
#include "ui/UICommon.h"

namespace
{
COMPONENT(UIArenaGameResult2)
}

void UIArenaGameResult2::SetData(const _ARENA_DATA& newData, const _ARENA_DATA& data, eGAME_RESULT result)
{
    goSpriteWin->setActive(result == eGAME_RESULT::eGAME_WIN || result == eGAME_RESULT::eGAME_OUTWIN);
    goSpriteLose->setActive(result == eGAME_RESULT::eGAME_LOSE);
    goSpriteDraw->setActive(result == eGAME_RESULT::eGAME_DREW);
    ArenaManager::SetArenaInfo(newData.nLeague, spriteLeague, {}, {});
    labelPoint->setText(UICommon::GetDigitNumber(newData.nAccumHonorPoint));
    // Player ID 0 means there is no earlier data, so the change is counted from the starting
    // points instead.
    const int32_t change =
        newData.nAccumHonorPoint - (data.nPlayerID != 0 ? data.nAccumHonorPoint : ArenaManager::firstPoints);
    goIncrease->setActive(change > 0);
    goDecrease->setActive(change < 0);
    UICommon::Show(labelPointIncrease, change != 0);
    // The number has no sign, since goIncrease or goDecrease shows the direction: 1500 to 1480
    // shows 20 with goDecrease.
    labelPointIncrease->setText(UICommon::GetDigitNumber(std::abs(change)));
    int32_t coins = newData.nDailyHonorPoint - data.nDailyHonorPoint;
    const auto* const league = TableManager::instance()->mTableArena2League.Find(newData.nCheckReward);
    // If nCheckReward rises from 2 to 3, the reward in row 3 is added to the daily gain.
    if (league && newData.nCheckReward > data.nCheckReward) coins += league->dwLeague_Reward; // reward for a new league
    labelPvpPoint->setText(UICommon::GetDigitNumber(coins));
}

void UIArenaGameResult2::OnClickConfirm()
{
    Analytics::LogEvent("arena_team_battle_info");
    ArenaManager::instance()->ExitArenaTeam();
}

void UIArenaGameResult2::OnClickDetail()
{
    Analytics::LogEvent("arena_team_battle_result");
    NGUIManager::instance()->GetUI(NGType::ArenaTeamResult, true)->OnOpen();
}

/*
 * Lists past matches of the team arena with the user's result, kills, deaths, damage and change of
 * rating. `SetData` requests the log, and its reply toggles the empty-list label and fills the
 * table. The rows keep their records for the sort key, which negates the time to put the latest
 * match first.
 */
#include "features/arena/UIArenaTabLogLeague.h"

#include "device/Analytics.h"
#include "engine/LayoutBuilder.h"
#include "features/arena/ArenaManager.h"
#include "features/arena/ArenaRows.h"
#include "ui/UICommon.h"

namespace
{
COMPONENT(UIArenaTabLogLeagueItem)
COMPONENT(UIArenaTabLogLeague)
} // namespace

void UIArenaTabLogLeagueItem::SetData(const ArenaLogLeagueData& log)
{
    using enum eGAME_RESULT;
    arenaLogData = log;
    // Both kinds of win share one mark; a result outside these three checks leaves all the marks
    // hidden.
    spriteResultWin->object()->setActive(log.result == eGAME_WIN || log.result == eGAME_OUTWIN);
    spriteResultLose->object()->setActive(log.result == eGAME_LOSE);
    spriteResultDraw->object()->setActive(log.result == eGAME_DREW);
    for (const auto& [label, number] :
         {std::pair(labelKill, log.killcount), std::pair(labelDie, log.diecount),
          std::pair(labelGiveDamage, log.givedamage), std::pair(labelGetDamage, log.getdamage)})
        label->setText(std::to_string(number));
    ArenaManager::SetArenaInfo(log.league, spriteLeague, {}, spriteNoLeague);

    const bool isFirst = log.arrangement == 1, isEqual = log.prepoint == log.postpoint;
    labelArrangement->object()->setActive(isFirst);
    labelPointEqual->object()->setActive(!isFirst && isEqual);
    // The parent also holds both rating labels, so hiding it removes the whole comparison for
    // placement matches and unchanged ratings.
    spriteRankingup->object()->parent()->setActive(!isFirst && !isEqual);
    labelPointEqual->setText(UICommon::GetDigitNumber(log.postpoint));
    const bool hasGained = log.postpoint > log.prepoint;
    for (const bool higher : {false, true}) {
        const auto& label = labelPoint[higher ? 1 : 0];
        // The labels are ordered by value, not by time. From 1000 to 1200, the higher label gets
        // the new rating in `colorPoint[1]`; from 1200 to 1000, the lower label gets it in
        // `colorPoint[2]`. The old rating uses `colorPoint[0]`.
        label->setText(UICommon::GetDigitNumber(higher == hasGained ? log.postpoint : log.prepoint));
        label->setColor(higher != hasGained ? colorPoint[0] : colorPoint[hasGained ? 1 : 2]);
    }
    spriteRankingup->object()->setScale({1, hasGained ? 1.0f : -1.0f, 1});
}

void UIArenaTabLogLeague::created()
{
    UIInternalBase::created();
    sortRows<UIArenaTabLogLeagueItem>(uiTable,
                                      [](const UIArenaTabLogLeagueItem& row) { return -row.arenaLogData.time; });
}

void UIArenaTabLogLeague::enabled()
{
    UIInternalBase::enabled();
    Analytics::LogEvent("arena_team_battlelog");
}

void UIArenaTabLogLeague::SetData()
{
    ArenaManager::instance()->GetArenaTeamLog({this, [this](const std::vector<ArenaLogLeagueData>& log) {
                                                   labelNoLog->object()->setActive(log.empty());
                                                   showRows(uiTable, baseLogItem, log);
                                               }});
}

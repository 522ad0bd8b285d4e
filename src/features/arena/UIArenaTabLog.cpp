/*
 * Lists past matches of the single arena with both fighters and the change of the user's rank.
 * `SetData` requests the log, and the reply fills the table. Each row keeps its record, because
 * the sort key set in `created` reads the time from it.
 */
#include "features/arena/UIArenaTabLog.h"

#include "device/Analytics.h"
#include "engine/LayoutBuilder.h"
#include "features/arena/ArenaRows.h"
#include "player/User.h"

namespace
{
COMPONENT(UIArenaTabLogItem)
COMPONENT(UIArenaTabLog)
} // namespace

void UIArenaTabLogItem::SetData(const ArenaLogData& log)
{
    arenaLogData = log;
    uiAttackerInfo->SetData(log, true);
    uiDefenderInfo->SetData(log, false);
    const bool hasAttacked = std::cmp_equal(log.playerid, user().dwPlayerID), hasWon = log.win != 0;
    const int32_t before = hasAttacked ? log.ranking : log.duelranking;
    const bool hasLostRank = hasWon && before != 0 && (log.ranking == 0 || log.ranking > before);
    // A defender drops one place only when beaten by a lower-ranked or unranked attacker: at rank
    // 5, a win by rank 9 gives 6, while a win by rank 3 leaves 5.
    const int32_t after = hasAttacked ? log.postranking : hasLostRank ? before + 1 : before;
    const auto write = [](const Ref<Label>& label, int32_t rank) {
        label->setText(rank == 0 ? "-" : std::to_string(rank));
    };
    write(labelRankBefore, before);
    write(labelRankAfter, after);
    for (const bool won : {true, false}) {
        // Index 0 means won and 1 lost, and the defender's marks are the opposite of the
        // attacker's.
        goAttackerResult[won ? 0 : 1]->setActive(won == hasWon);
        goDefenderResult[won ? 0 : 1]->setActive(won != hasWon);
    }
}

void UIArenaTabLog::created()
{
    UIInternalBase::created();
    sortRows<UIArenaTabLogItem>(uiTable, [](const UIArenaTabLogItem& row) { return -row.arenaLogData.time; });
}

void UIArenaTabLog::enabled()
{
    UIInternalBase::enabled();
    Analytics::LogEvent("arena_single_recordlist");
}

void UIArenaTabLog::SetData()
{
    ArenaManager::instance()->GetArenaSingleLog({this, [this](const std::vector<ArenaLogData>& log) {
                                                     labelNoLog->object()->setActive(log.empty());
                                                     showRows(uiTable, baseLogItem, log);
                                                 }});
}

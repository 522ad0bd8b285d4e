/*
 * Sorts the dungeons of a tabbed window by weekday, counting days from Monday as 0. The server
 * clock, a tap and a zone id lead to OnClickDayOfWeek(), which stores the day, rebuilds the tabs
 * from that day's zone group and then shows the day's picture. The tab query reads the stored day,
 * so it must be set first.
 */
#include "features/quests/DungeonDays.h"

#include "engine/LayoutBuilder.h"
#include "player/GameData.h"
#include "tables/rows/ZoneRows.h"
#include "tables/TableHelper.h"
#include "tables/TableManager.h"

void DungeonDays::created()
{
    // The string ids begin with Sunday, so day 6 takes 641 while days 0 to 5 take 642 to 647.
    constexpr uint32_t sunday = 641, monday = 642;
    DungeonTabs::created();
    for (uint32_t day = 0; day < uiDayOfWeek.size(); ++day)
        uiDayOfWeek[day]->label->setText(TableHelper::GetString(day == 6 ? sunday : monday + day));
}

// The clock counts from Sunday as 0. Sunday becomes (0 + 6) % 7 = 6, and Wednesday (3 + 6) % 7 =
// 2.
int32_t DungeonDays::Today() { return (GameData::Inst()->GetServerDateTimeNow().dayOfWeek() + 6) % 7; }

bool DungeonDays::IsClosed(int32_t zoneid)
{
    const auto tables = TableManager::instance();
    const _TABLE_ZONE* const zone = tables->mTableZone.Find(zoneid);
    // An unknown zone counts as not closed, unlike a known zone without a schedule.
    if (!zone) return false;
    const _TABLE_SCHEDULE* const hours = tables->mTableSchedule.Find(zone->dwScheduleId);
    return !hours || !hours->CheckEnable();
}

void DungeonDays::UpdateDayOfWeekTab()
{
    const int32_t today = Today();
    uiDayOfWeek[static_cast<size_t>(today)]->setWithoutNotice(true);
    OnClickDayOfWeek(today);
}

/// Selects a dungeon by its zone id: first its day of the week, then its tab.
void DungeonDays::Choose(int32_t zone)
{
    const _TABLE_ZONE* const row = TableManager::instance()->mTableZone.Find(zone);
    // If Monday's group is 100, group 120 gives day 2. An unknown zone gives -1, which leaves the
    // selection as it is.
    const int32_t day = row ? (row->dw_Group - GroupOfMonday()) / 10 : -1;
    if (day < 0 || day >= static_cast<int32_t>(uiDayOfWeek.size())) return;
    if (day != dayOfWeek) {
        uiDayOfWeek[static_cast<size_t>(day)]->setWithoutNotice(true);
        OnClickDayOfWeek(day);
    }
    // Must follow the change of day, because it searches only the tabs that exist now.
    DungeonTabs::Choose(zone);
}

void DungeonDays::OnClickDay(int32_t day)
{
    // A toggle that has just been switched off is ignored, so that only the newly selected day
    // rebuilds the tabs.
    if (Toggle::current()->value()) OnClickDayOfWeek(day);
}

void DungeonDays::OnClickDayOfWeek(int32_t dayOfWeek)
{
    this->dayOfWeek = dayOfWeek;
    UpdateDifficultTab();
    for (size_t day = 0; day < uiImageOfDay.size(); ++day)
        uiImageOfDay[day]->object()->setActive(std::cmp_equal(day, dayOfWeek));
}

void DungeonDays::UpdateDifficultTab()
{
    const auto tables = TableManager::instance();
    ShowTabs(tables->Query("dw_Group = {0} and dwServiceStep <= {1}", tables->mTableZone,
                           GroupOfMonday() + 10 * dayOfWeek, GameData::Inst()->dwServiceStep));
}

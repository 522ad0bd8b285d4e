/*
 * Adds to the shared day and difficulty handling of DungeonDays what the raid window needs: the
 * current day as the first choice, a title, a refresh of the difficulty tab at each opening, and
 * analytics events before the clicks are passed on.
 */
#include "features/quests/InterRaidDungeon.h"

#include "device/Analytics.h"
#include "engine/LayoutBuilder.h"
#include "tables/TableHelper.h"

namespace
{
TEMPLATE("UI/ScriptPrefab/Window/InterRaidDungeon.prefab", InterRaidDungeon)
}

/// Initially selects the current day of the week.
void InterRaidDungeon::created()
{
    DungeonDays::created();
    dayOfWeek = Today();
    const auto today = static_cast<size_t>(dayOfWeek);
    // Does not notify the toggle's handler, so the image of the day has to be shown explicitly.
    uiDayOfWeek[today]->setWithoutNotice(true);
    uiImageOfDay[today]->object()->setActive(true);
}

void InterRaidDungeon::started()
{
    constexpr int32_t raids = 511;
    uiTitlebar->SetTitle(TableHelper::GetString(raids));
}

void InterRaidDungeon::OnOpen()
{
    DungeonDays::OnOpen();
    UpdateDifficultTab();
}

void InterRaidDungeon::OnClickDayOfWeek(int32_t dayOfWeek)
{
    Analytics::LogEvent("partydungeon_raid_day");
    DungeonDays::OnClickDayOfWeek(dayOfWeek);
}

void InterRaidDungeon::OnClickDifficult()
{
    Analytics::LogEvent("partydungeon_raid_difficult");
    DungeonDays::OnClickDifficult();
}

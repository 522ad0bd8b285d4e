/*
 * Titles the weekday dungeon window and refreshes its day tabs once the base class has opened.
 */
#include "features/quests/InterDungeonWeek.h"

#include "engine/LayoutBuilder.h"
#include "tables/TableHelper.h"

namespace
{
TEMPLATE("UI/ScriptPrefab/Window/InterDungeon_week.prefab", InterDungeonWeek)
}

void InterDungeonWeek::started() { uiTitlebar->SetTitle(TableHelper::GetString(208)); }

void InterDungeonWeek::OnOpen()
{
    DungeonDays::OnOpen();
    UpdateDayOfWeekTab();
}

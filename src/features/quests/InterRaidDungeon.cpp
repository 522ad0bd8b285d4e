#include "features/quests/InterRaidDungeon.h"

#include "device/Analytics.h"
#include "engine/LayoutBuilder.h"
#include "tables/TableHelper.h"

namespace
{
TEMPLATE("UI/ScriptPrefab/Window/InterRaidDungeon.prefab", InterRaidDungeon)
}

/// Later openings show the day that the player has chosen last.
void InterRaidDungeon::created()
{
    const int32_t today = Today();
    uiDayOfWeek[static_cast<size_t>(today)]->setWithoutNotice(true);
    DungeonDays::OnClickDayOfWeek(today);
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

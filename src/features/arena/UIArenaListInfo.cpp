/*
 * Adapts the general dungeon list item to arenas and wars. The two wars get a hint with their
 * opening time, the content limit comes from InterArenaList, and a click hands the type over to
 * that window.
 */
#include "features/arena/UIArenaListInfo.h"

#include "core/StringMng.h"
#include "device/Analytics.h"
#include "engine/LayoutBuilder.h"
#include "engine/Localization.h"
#include "features/arena/InterArenaList.h"
#include "tables/rows/ZoneRows.h"
#include "tables/TableManager.h"

namespace
{
PART("UI/Parts/UIArenaListInfo.json", UIArenaListInfo)
}

void UIArenaListInfo::OnInit()
{
    DungeonListInfo::OnInit();
    const bool isOfFactions = dungeonType == eZONETYPE::ZONETYPE_FACTION_DUNGEON;
    // Other types keep the text that the base class has set.
    if (!isOfFactions && dungeonType != eZONETYPE::ZONETYPE_MUNPA_BATTLE) return;
    TableManager* const tables = TableManager::instance();
    const auto zones = tables->Query("dwZoneType = {0}", tables->mTableZone, +dungeonType);
    // The schedule of the first zone stands for the whole type. Without a zone or schedule the
    // text of the base class stays.
    const auto* const hours = zones.empty() ? nullptr : tables->mTableSchedule.Find(zones[0]->dwScheduleId);
    if (!hours) return;
    // The time is a number of the form HHMMSS: 203000 / 10000 = 20 hours, and 203000 / 100 % 100 =
    // 30 minutes.
    labelExplain->setText(StringMng::Format(
        Localization::text(isOfFactions ? "InterArenaList.FactionsHint" : "InterArenaList.GuildsHint"),
        hours->dwopendaytime1 / 10000, hours->dwopendaytime1 / 100 % 100));
}

// An item without a type stays closed.
bool UIArenaListInfo::IsOpen() const { return dungeonType != eZONETYPE{} && DungeonListInfo::IsOpen(); }
int32_t UIArenaListInfo::ContentLimit() const { return InterArenaList::GetContentLimit(dungeonType); }

void UIArenaListInfo::OnClick()
{
    if (dungeonType == eZONETYPE::ZONETYPE_ARENA) Analytics::LogEvent("arena_single");
    if (dungeonType == eZONETYPE::ZONETYPE_ARENA_3VS3) Analytics::LogEvent("arena_team");
    // The item has to belong to an InterArenaList window.
    baseNGUI.as<InterArenaList>()->OpenArenaUI(dungeonType);
}

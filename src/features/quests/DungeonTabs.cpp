/*
 * Builds a tab for each zone and keeps the panel in step with the selected one. ShowTabs()
 * replaces the tabs and picks one; it, Choose(), Repaint() and taps all end in DungeonInfoInit(),
 * which fills the panel. The selection is not stored separately: Repaint() reads it from the
 * toggle that is on.
 */
#include "features/quests/DungeonTabs.h"

#include "engine/LayoutBuilder.h"
#include "features/quests/UIDungeonEnteranceInfo.h"
#include "player/GameData.h"
#include "player/User.h"
#include "tables/rows/ZoneRows.h"
#include "tables/TableManager.h"
#include "ui/UICommon.h"

void DungeonTabs::Repaint()
{
    const auto chosen = std::ranges::find_if(uiDifficultTab, [](const auto& tab) { return tab->value(); });
    DungeonInfoInit(chosen == uiDifficultTab.end() ? 0 : (*chosen)->ZONEID);
}

void DungeonTabs::Choose(int32_t zone)
{
    const auto tab = std::ranges::find(uiDifficultTab, zone, [](const auto& each) { return each->ZONEID; });
    // A zone without a tab leaves both the selection and the panel unchanged.
    if (tab == uiDifficultTab.end()) return;
    (*tab)->Set(true, false);
    DungeonInfoInit(zone);
}

void DungeonTabs::OnClickDifficult()
{
    // Ignores toggles of another kind, and the tab that is being switched off.
    const auto tab = Toggle::current().as<UIDungeonDifficultTab>();
    if (tab && tab->value()) DungeonInfoInit(tab->ZONEID);
}

void DungeonTabs::ShowTabs(eZONETYPE type)
{
    const auto tables = TableManager::instance();
    ShowTabs(tables->Query("dwZoneType = {0} and dwServiceStep <= {1}", tables->mTableZone, +type,
                           GameData::Inst()->dwServiceStep));
}

void DungeonTabs::ShowTabs(const std::vector<const _TABLE_ZONE*>& zones)
{
    UICommon::DestroyActiveChild(uiTable->object());
    // Emptied together with the table, so that Choose() and Repaint() cannot find tabs of the
    // previous zones.
    uiDifficultTab.clear();
    Ref<UIDungeonDifficultTab> chosen;
    for (const _TABLE_ZONE* const zone : zones) {
        const auto tab = uiBaseDifficultTab.copy(uiTable->object());
        const bool isHighEnough = user().nPoint[+ePOINT::LEVEL] >= zone->dwLevelMin;
        const auto state = UIDungeonEnteranceInfo::StateOf(*zone);
        // Only these two states lock a tab; every other state leaves it enabled.
        const bool isOpen = state != UIDungeonEnteranceInfo::NOT_YET && state != UIDungeonEnteranceInfo::NOT_LEVEL;
        tab->ZONEID = zone->dwID;
        tab->SetName(zone->ZoneName());
        tab->SetLevel(zone->dwLevelMin);
        tab->SetLevelColor(isHighEnough);
        tab->SetEnable(isOpen);
        tab->onChange.add(this, &DungeonTabs::OnClickDifficult);
        uiDifficultTab.push_back(tab);
        // An open tab replaces the earlier choice, a locked one only fills an empty choice.
        // Locked, open, open, locked selects the third; if all are locked, the first stays
        // selected.
        if (isOpen || !chosen) chosen = tab;
    }
    if (chosen) chosen->Set(true, false);
    DungeonInfoInit(chosen ? chosen->ZONEID : 0);
    uiTable->reposition();
}

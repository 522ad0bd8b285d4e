/*
 * Lets the leader choose a goal in two steps: SetData lists the categories, a selected category
 * fills the second list through SetItemData, and a selected goal reaches Choose, which stores the
 * ids that onOK sends. The maps list1 and list2 find rows by id, so that CheckAutoZoneID can
 * preselect the current goal on opening. That goal is kept in PartyManager, where the static
 * functions read it without needing the dialog.
 */
#include "features/social/UIPartyGoalSetting.h"

#include "core/StringMng.h"
#include "engine/LayoutBuilder.h"
#include "features/social/InterParty.h"
#include "features/social/PartyManager.h"
#include "net/protocol/packets/Party.h"
#include "packets/PacketManager.h"
#include "player/GameData.h"
#include "tables/rows/ZoneRows.h"
#include "tables/TableHelper.h"
#include "tables/TableManager.h"
#include "ui/UICommon.h"
#include "ui/Windows.h"

namespace
{
COMPONENT(UIPartyGoalSetting)

const _TABLE_PARTY_TARGET* categoryOf(int32_t id) { return TableManager::instance()->mTablePartyTarget.Find(id); }
} // namespace

// ---- Current goal

int32_t UIPartyGoalSetting::GetTargetIndex()
{
    // The hundreds of the zone id give the category: 512 is group 5 and category 2, 1130 is group
    // 11 and category 4. Any other group, including that of zone 0, gives 1.
    const int32_t group = PartyManager::instance()->_AutoZoneID / 100;
    return group == 5 || group == 6 ? group - 3 : group >= 11 && group <= 15 ? group - 7 : 1;
}

std::string UIPartyGoalSetting::GetGoalName()
{
    constexpr int32_t anything = 490;
    const auto party = PartyManager::instance();
    const int32_t index = GetTargetIndex();
    const _TABLE_PARTY_TARGET* const category = party->_AutoZoneID != 0 ? categoryOf(index) : nullptr;
    // The goal stays empty without a zone, with an unknown category or if the name is empty;
    // string 490 is shown then. Category 1 is named after its monster, the others after their
    // zone.
    const std::string goal = !category    ? ""
                             : index == 1 ? TableHelper::GetCreatureName(party->_AutoTargetID)
                                          : PartyManager::ZoneName(party->_AutoZoneID);
    return goal.empty() ? TableHelper::GetString(anything)
                        : StringMng::Format("{0} - {1}", category->PartyName(), goal);
}

// ---- Available goals

void UIPartyGoalSetting::OnOpen()
{
    UIInternalBase::OnOpen();
    _btnOk->setEnabled(false); // enabled after a selection
    SetData();
    // The category rows can survive from the last opening. They are reset without notice, so that
    // no click handler runs.
    for (const auto& [id, item] : list1) item->toggle->setWithoutNotice(false);
    UICommon::DestroyAllChild(_uiTable2->object());
    list2.clear();
    CheckAutoZoneID();
}

void UIPartyGoalSetting::SetData()
{
    const int32_t zone = PartyManager::instance()->_AutoZoneID;
    // Stores the new zone and compares the old one in a single step. As _preZoneID starts at -1,
    // the first call builds the rows even if the party has no goal (zone 0).
    if (std::exchange(_preZoneID, zone) == zone) return;
    list1.clear();
    UICommon::DestroyAllChild(_uiTable1->object());
    const auto tables = TableManager::instance();
    for (const auto* category : tables->Query("dwID != 0 and dwServiceStep <= {0}", tables->mTablePartyTarget,
                                              GameData::Inst()->dwServiceStep))
    {
        const auto item = _item1.copy(_uiTable1->object());
        item->SetData({this, &UIPartyGoalSetting::SetItemData}, *category);
        list1[category->dwID] = item;
    }
    _uiTable1->repositionLater();
}

void UIPartyGoalSetting::SetItemData(const _TABLE_PARTY_TARGET& category)
{
    _btnOk->setEnabled(false);
    list2.clear();
    UICommon::DestroyAllChild(_uiTable2->object());
    for (const int32_t id : category.dwPartyLevel) {
        // The first 0 ends the list: {501, 502, 0, 0} gives two rows.
        if (id == 0) break;
        const _TABLE_ZONE* const zone =
            category.dwPartytargetType == 1 ? nullptr : TableManager::instance()->mTableZone.Find(id);
        // `zone` is null for monsters and unknown ids, so this filter affects only zones that were
        // found.
        if (zone && zone->dwServiceStep > GameData::Inst()->dwServiceStep) continue;
        const auto item = _item2.copy(_uiTable2->object());
        item->SetData2({this, &UIPartyGoalSetting::Choose}, category.dwPartytargetType, id);
        // The key is the monster id if there is one, otherwise the zone id. CheckAutoZoneID relies
        // on the same choice.
        if (item->_zoneid != 0) list2.emplace(item->_monid != 0 ? item->_monid : item->_zoneid, item);
    }
    _uiTable2->repositionLater();
}

/// Selects the current goal.
void UIPartyGoalSetting::CheckAutoZoneID()
{
    const auto party = PartyManager::instance();
    const auto category = list1.find(GetTargetIndex());
    if (party->_AutoZoneID == 0 || category == list1.end()) return;
    // Selecting the category is what fills list2, which OnOpen has just cleared, so the search for
    // the goal has to come after it.
    category->second->toggle->setValue(true);
    const auto goal = list2.find(party->_AutoZoneID > 1 ? party->_AutoZoneID : party->_AutoTargetID);
    // The goal is selected one frame later. The row is tested again then, because the list may
    // have been rebuilt in the meantime.
    if (goal != list2.end())
        startTask(UICommon::NextFrame([item = goal->second] {
            if (item) item->toggle->setValue(true);
        }));
}

void UIPartyGoalSetting::Choose(bool enable, int32_t zoneid, int32_t monid)
{
    // A goal that cannot be entered is stored as well, but the disabled button keeps it from being
    // sent.
    _btnOk->setEnabled(enable);
    _ZoneID = zoneid;
    _MonsterID = monid;
}

void UIPartyGoalSetting::onOK()
{
    PartyManager::instance()->SendGoalPacket(_ZoneID, _MonsterID, {this, &UIPartyGoalSetting::OnClose});
}

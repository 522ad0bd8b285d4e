#pragma once

#include "engine/ui/Table.h"
#include "engine/ui/UIScrollView.h"
#include "features/social/UIPartyGoalItem.h"

#include <map>

/// Dialog in which the leader selects the party's goal.
class UIPartyGoalSetting : public UIInternalBase
{
public:
    Ref<Table> _uiTable1, _uiTable2; // categories; goals of the selected category
    Template<UIPartyGoalItem> _item1, _item2;
    Ref<UIScrollView> _uiScrollView2;
    Ref<Button> _btnOk, _btnClose;

    void OnOpen() override;
    void onOK();
    void onClose() { OnClose(); }

    static std::string GetGoalName();
    /// Returns the category id of the party's goal. Without a goal, returns 1.
    static int32_t GetTargetIndex();

    LAYOUT_FIELDS(_uiTable1, _item1, _uiScrollView2, _uiTable2, _item2, _btnOk, _btnClose)
    LAYOUT_HANDLERS(On(_btnOk, onOK), On(_btnClose, onClose))

private:
    void SetData();
    void SetItemData(const _TABLE_PARTY_TARGET& category);
    void CheckAutoZoneID();
    void Choose(bool enable, int32_t zoneid, int32_t monid);

    std::map<int32_t, Ref<UIPartyGoalItem>> list1, list2;
    int32_t _preZoneID = -1;
    int32_t _ZoneID = 0, _MonsterID = 0;
};

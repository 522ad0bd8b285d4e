#pragma once

#include "engine/ui/Table.h"
#include "features/guild/UIGuildQuestItem.h"

/// Page with the guild quests. The player can pay to have the offered quests replaced.
class UIGuildQuest : public UIInternalBase
{
public:
    Template<UIGuildQuestItem> questItem;
    Ref<Label> labelUpdateCount, labelClearCount, labelQuestCount;
    Ref<Button> btnUpdate, btnCashUpdate;
    Ref<Label> labelUpdateCost, labelUpdateCash;
    Ref<Table> uiTable;
    int32_t questCount = 1; // limit of simultaneous quests, by the grade of the manor keeper

    void OnOpen() override;
    void OnClose() override;
    void UpdateData();

    LAYOUT_FIELDS(questItem, labelUpdateCount, labelClearCount, labelQuestCount, btnUpdate, btnCashUpdate,
                  labelUpdateCost, labelUpdateCash, uiTable)
    LAYOUT_HANDLERS(On(btnUpdate, OnUpdate), On(btnCashUpdate, OnCashUpdate))

protected:
    void created() override;

private:
    bool CheckCount();
    void OnUpdate() { ReqRefresh(0); }
    void OnCashUpdate() { ReqRefresh(1); }
    void ReqRefresh(int32_t type);
};

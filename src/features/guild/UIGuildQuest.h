#pragma once

#include "engine/ui/Table.h"
#include "features/guild/UIGuildQuestItem.h"

/// What the guild asks of its member: three quests, and others for a price.
class UIGuildQuest : public UIInternalBase
{
public:
    Template<UIGuildQuestItem> questItem;
    Ref<Label> labelUpdateCount, labelClearCount, labelQuestCount;
    Ref<Button> btnUpdate, btnCashUpdate;
    Ref<Label> labelUpdateCost, labelUpdateCash;
    Ref<Table> uiTable;
    int32_t questCount = 1; // that may run at once: the keeper of the manor decides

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

#pragma once

#include "engine/ui/Toggle.h"
#include "features/guild/UIGuildMemberItem.h"
#include "features/guild/UIGuildMenu1.h"

/// Page with the members and applicants.
class UIGuildMember : public UIInternalBase
{
public:
    std::array<Ref<Toggle>, 2> toggle;
    int32_t tab = 0; // 0: members, 1: applicants
    Ref<Table> uiTable;
    Template<UIGuildMemberItem> memberItem;
    Ref<Label> labelEmptyMessage, labelText, labelCount;
    Ref<Button> btnUpdate, btnLevel, btnConnect;
    Ref<UIGuildMenu1> _popupMemeberMgr;

    void OnOpen() override;
    /// Requests the list of the current tab: members or applicants.
    void OnUpdate();
    /// Updates the displayed number of pending applications.
    void Decided();

    LAYOUT_FIELDS(toggle, uiTable, memberItem, labelEmptyMessage, labelText, labelCount, btnUpdate, btnLevel,
                  btnConnect, _popupMemeberMgr)
    LAYOUT_HANDLERS(On(toggle, OnTab1, OnTab2), On(btnUpdate, OnUpdate), On(btnLevel, OnLevel),
                    On(btnConnect, OnConnect))

protected:
    void created() override;

private:
    enum class Order { None, Level, LastTime }; // LastTime sorts by attendance, not by the displayed time

    void ScrollToStart();
    void OnTab1() { SetToggleTab(0); }
    void OnTab2() { SetToggleTab(1); }
    void SetToggleTab(int32_t newTab);
    void OnLevel() { Sort(Order::Level, bLevelDescending); }
    void OnConnect() { Sort(Order::LastTime, bLastTimeDescending); }
    void Sort(Order order, bool& isDescending);
    void Fill(const Json& reply, uint32_t munpaid, bool isAwaiter);

    double fUpdateWaitorMemberTime = 0;
    bool bLevelDescending = true, bLastTimeDescending = true;
    Order _order = Order::None;
    uint32_t _munpaid = 0; // guild of the list
    bool _isOfAwaiters = false;
    eMUNPAGRADE _grade{}; // player's grade when the list arrived
    int32_t _asked = 0;   // number of the last request
};

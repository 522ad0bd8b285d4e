#pragma once

#include "engine/ui/Toggle.h"
#include "features/guild/UIGuildMemberItem.h"
#include "features/guild/UIGuildMenu1.h"

/// Who is in the guild, and who wants to be.
class UIGuildMember : public UIInternalBase
{
public:
    std::array<Ref<Toggle>, 2> toggle;
    int32_t tab = 0; // 1: who wants to be in it
    Ref<Table> uiTable;
    Template<UIGuildMemberItem> memberItem;
    Ref<Label> labelEmptyMessage, labelText, labelCount;
    Ref<Button> btnUpdate, btnLevel, btnConnect;
    Ref<UIGuildMenu1> _popupMemeberMgr;

    void OnOpen() override;
    /// Asks for the list anew.
    void OnUpdate();
    /// One of those who wait has been let in or rejected, and keeps his row until the page opens again.
    void Decided();

    LAYOUT_FIELDS(toggle, uiTable, memberItem, labelEmptyMessage, labelText, labelCount, btnUpdate, btnLevel,
                  btnConnect, _popupMemeberMgr)
    LAYOUT_HANDLERS(On(toggle, OnTab1, OnTab2), On(btnUpdate, OnUpdate), On(btnLevel, OnLevel),
                    On(btnConnect, OnConnect))

protected:
    void created() override;

private:
    enum class Order { None, Level, LastTime }; // the latter by the last attendance, not by the time that shows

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
    uint32_t _munpaid = 0; // whose list it is
    bool _isOfAwaiters = false;
    eMUNPAGRADE _grade{}; // the player's own, when it came
    int32_t _asked = 0;   // the lists, so far
};

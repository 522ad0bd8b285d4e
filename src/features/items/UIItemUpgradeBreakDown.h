#pragma once

#include "engine/ui/Table.h"
#include "engine/ui/UIScrollView.h"
#include "features/items/UIItemUpgradeBase.h"

#include <set>

struct _PACKET_RESPONSE_ITEM_DESTRUCTION;

/// Tab for salvaging: turns up to 40 selected items into materials at once.
class UIItemUpgradeBreakDown : public UIItemUpgradeBase
{
public:
    UIItemUpgradeBreakDown() { maxSacrifice = 40; }
    bool IsOpenCheck() const override { return true; }
    bool Condition_TargetItem(const _ITEM_DATA&) const override { return true; }
    bool Condition_SacrificeItem(const _ITEM_DATA& itemData) const override;
    bool InventoryEnable_SacrificeItem(int32_t, const _ITEM_DATA& itemData, const _TABLE_ITEM&) const override
    {
        return Condition_SacrificeItem(itemData);
    }
    bool CheckCondition() override;
    void Clear() override;
    /// Breaks down the selected items after the player has confirmed.
    void OnButton1() override;

    Opt<UIScrollView> scrollView;
    Ref<Table> uiTable;
    Template<IconSlot> baseIconSlot;
    std::array<Ref<Toggle>, 3> toggleType;  // weapons, armour, jewellery
    std::array<Ref<Toggle>, 6> toggleGrade; // from grade D

    /// Updates the selection after a change of the filters. Does not select upgraded items.
    void OnFilter();
    void OnClickClear();

    LAYOUT_FIELDS(scrollView, uiTable, baseIconSlot, toggleType, toggleGrade)
    LAYOUT_HANDLERS(On(toggleType, OnFilter, OnFilter, OnFilter),
                    On(toggleGrade, OnFilter, OnFilter, OnFilter, OnFilter, OnFilter, OnFilter), OnClickClear)

protected:
    void Opening() override { Clear(); }

private:
    /// Shows the selected items.
    void UpdateSacrificesList();
    void OnClickRemove(const Ref<IconSlot>& iconSlot);
    bool IsPicked(const _ITEM_DATA& itemData) const;
    void Send_ReqItemDestruction();
    void ShowResult(_PACKET_RESPONSE_ITEM_DESTRUCTION& reply);
    void BeginAnew();

    std::set<int32_t> listed_; // listed before: the filters do not add removed items again
};
LAYOUT_COMPILED_ONCE(UIItemUpgradeBreakDown)

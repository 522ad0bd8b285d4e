#pragma once

#include "engine/Slots.h"
#include "engine/ui/Label.h"
#include "engine/ui/Table.h"
#include "engine/ui/Toggle.h"
#include "engine/ui/UIScrollView.h"
#include "net/protocol/records/Items.h"
#include "ui/IconSlot.h"
#include "ui/UIInternalBase.h"

#include <array>
#include <vector>

class UIInventory;

/// Panel for selling many items at once, in the inventory window: by type and grade, or by tapping single items.
class UIBatchSell : public UIInternalBase
{
public:
    struct SellItem
    {
        int32_t nSerial = 0, nCount = 0;
    };
    int32_t filter = 0; // bit mask: grades from bit 0, types from bit 8
    std::vector<SellItem> listSell;

    void OnOpen() override;
    void OnClose() override;
    void OnFilter();
    void OnSell();
    /// Adds the item to the list, or removes it if listed. Asks for the quantity of a stack. Ignores items that cannot be sold.
    void AddItem(const Held<_ITEM_DATA>& itemData);
    void OnClickRemove(const Ref<IconSlot>& slot);
    void UpdateSellList();
    /// Marks the items of the list in the inventory. Blocks inventory items that cannot be sold.
    void UpdateInventoryItemState();
    void Clear();
    /// Whether the item cannot be sold: locked, equipped or without a buyer (`dwCanStoreSell` 0).
    static bool IsSellCondition(const _ITEM_DATA& itemData, uint32_t dwCanStoreSell);

    std::array<Ref<Toggle>, 6> toggleType, toggleGrade; // inventory tabs; grades from 1
    Ref<UIScrollView> scrollView;
    Ref<Table> uiTable;
    Template<IconSlot> baseIconSlot;
    Ref<Label> labelCount, labelGold;

    LAYOUT_FIELDS(toggleType, toggleGrade, scrollView, uiTable, baseIconSlot, labelCount, labelGold)
    LAYOUT_HANDLERS(OnSell, OnClose)

protected:
    void created() override;

private:
    Ref<UIInventory> inventory() const;
    void Filter();
};

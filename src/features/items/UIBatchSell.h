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

/// Sells many things at once, as a part of the window of the bag: those of the kinds and grades that the player picks,
/// and those that he taps in the bag.
class UIBatchSell : public UIInternalBase
{
public:
    struct SellItem
    {
        int32_t nSerial = 0, nCount = 0;
    };
    int32_t filter = 0; // grades from bit 0 on, kinds from bit 8 on
    std::vector<SellItem> listSell;

    void OnOpen() override;
    void OnClose() override;
    void OnFilter();
    void OnSell();
    /// Or takes it off the list again.
    void AddItem(const Held<_ITEM_DATA>& itemData);
    void OnClickRemove(const Ref<IconSlot>& slot);
    void UpdateSellList();
    /// What is for sale is marked in the bag, and what cannot be sold is covered.
    void UpdateInventoryItemState();
    void Clear();
    /// It cannot be sold here: it is locked, or worn, or nobody buys it.
    static bool IsSellCondition(const _ITEM_DATA& itemData, uint32_t dwCanStoreSell);

    std::array<Ref<Toggle>, 6> toggleType, toggleGrade; // the tabs of the bag; grades from 1 on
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

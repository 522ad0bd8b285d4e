#pragma once

#include "engine/ui/Table.h"
#include "engine/ui/UIScrollView.h"
#include "features/items/ItemInfoUse.h"
#include "ui/IconSlot.h"
#include "ui/UIInternalBehaviour.h"

#include <vector>

/// List of the buff items in the inventory. A tap uses an item, a long press shows its description.
class UIQuickSlotBuff : public UIInternalBehaviour
{
public:
    Ref<UIScrollView> scrollView;
    Ref<Table> uiTable;
    Template<IconSlot> baseIconSlot;
    Ref<ItemInfoUse> itemInfoUse;
    Ref<IconSlot> itemInfoUse_IconSlot;

    /// Whether the inventory contains a buff item.
    bool HasItems();
    /// Opens the list. If the player has no buff item, shows a message instead.
    void OnOpen() override;
    void OnClose() override;
    void OnClickItem(const Ref<IconSlot>& slot);
    void OnPressItem(const Ref<IconSlot>& slot);
    void OnClose_ItemInfo();

    LAYOUT_FIELDS(scrollView, uiTable, baseIconSlot, itemInfoUse, itemInfoUse_IconSlot)
    LAYOUT_HANDLERS(OnClose, OnClose_ItemInfo)

protected:
    void created() override;
    void updated() override;

private:
    void FillKeys();

    std::vector<int32_t> listKey; // ids of all buff items
};

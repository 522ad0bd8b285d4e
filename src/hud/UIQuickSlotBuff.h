#pragma once

#include "engine/ui/Table.h"
#include "engine/ui/UIScrollView.h"
#include "features/items/ItemInfoUse.h"
#include "ui/IconSlot.h"
#include "ui/UIInternalBehaviour.h"

#include <vector>

/// The items that strengthen the player. A tap uses one, and who holds it reads what it does.
class UIQuickSlotBuff : public UIInternalBehaviour
{
public:
    Ref<UIScrollView> scrollView;
    Ref<Table> uiTable;
    Template<IconSlot> baseIconSlot;
    Ref<ItemInfoUse> itemInfoUse;
    Ref<IconSlot> itemInfoUse_IconSlot;

    /// Whether the bag holds an item that this list would show.
    bool HasItems();
    /// Only if the player has one.
    void OnOpen() override;
    /// Also by itself: when nothing is left, and when something better is offered where it lies.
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

    std::vector<int32_t> listKey; // all that there are
};

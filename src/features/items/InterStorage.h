#pragma once

#include "features/items/UIInventory.h"
#include "features/items/UIStorageInventory.h"
#include "ui/NGUIBehaviour.h"
#include "ui/UITitlebar.h"

/// Storage window: the inventory beside the player's storage.
class InterStorage : public NGUIBehaviour
{
public:
    Ref<UITitlebar> uiTitlebar;
    Ref<UIInventory> uiInventory;
    Ref<UIStorageInventory> uiStorageInventory;

    void OnOpen() override;
    void OnClose(bool bBack) override;
    void Repaint() override;
    /// Redraws both grids now or, if not `immediate`, after a delay.
    void UpdateInvenData(bool immediate);

    // ---- Buttons of an item, as UIItemInfoNew::onUpdateButton
    void ItemInfoButton_Inventory(const Ref<UIItemInfoNew>& uiItemInfo, const Held<_ITEM_DATA>& itemData,
                                  const _TABLE_ITEM* tblItem);
    void ItemInfoButton_Storage(const Ref<UIItemInfoNew>& uiItemInfo, const Held<_ITEM_DATA>& itemData,
                                const _TABLE_ITEM* tblItem);

    // ---- Requests. The action runs only on success
    static void Send_ReqItemStorageSlotIn(int32_t nSerial, int32_t nCount, Action actionSuccess);
    static void Send_ReqItemStorageSlotOut(int32_t nSerial, int32_t nCount, Action actionSuccess);

    LAYOUT_FIELDS(uiTitlebar, uiInventory, uiStorageInventory)

protected:
    void created() override;
    void started() override;
    void enabled() override;

private:
    using Request = void (*)(int32_t nSerial, int32_t nCount, Action actionSuccess);
    void SetButton(ItemGrid& grid, const Ref<UIItemInfoNew>& uiItemInfo, const Held<_ITEM_DATA>& itemData,
                   uint32_t text, bool isAllowed, Request request);
    void UpdateIfDirty();

    bool dirty = false;
};

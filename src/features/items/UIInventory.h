#pragma once

#include "engine/Task.h"
#include "features/items/ItemGrid.h"
#include "net/protocol/Enums.h"

/// Item grid of the inventory, used by several windows.
class UIInventory : public ItemGrid
{
public:
    void SetData(int32_t nNewFilterType) override;

    Ref<GameObject> goButtonInven; // buttons shown only in the inventory window

    void OnAutoEquip();
    void OnSell();

    LAYOUT_HANDLERS(OnAutoEquip, OnSell)
    void buildParts(LayoutBuilder& builder) override;

    // ---- Requests, also used by other windows
    /// Uses items of a stack. `actionResult` gets the changed item, or null on failure.
    static void Send_ReqUseItem(const Held<_ITEM_DATA>& itemData, int32_t nCount, ItemCallback actionResult);
    /// Drinks a potion, if this is possible now. `actionResult` runs only on success.
    static void Send_ReqDrinkPotion(const Held<_ITEM_DATA>& itemData, Callback<void(bool)> actionResult);
    /// Asks the server to sort the inventory, unless this was requested in the last `time` seconds.
    static void Send_ReqInventorySort(int32_t time, Action actionResponse = {});
    /// Locks or unlocks an item. `actionResponse` runs only on success.
    static void Send_ReqItemLockChange(int32_t nSerial, bool bLock, Action actionResponse = {});
    /// Asks the player how many inventory slots to buy, then buys them. `actionDone` runs after a purchase.
    static void AddSlot(Action actionDone);
    /// Equips the strongest combination of items, as chosen by BestEquipment().
    static Task UpdateEquip(Action actionDone);
    static Task UnEquipItemAll();

protected:
    void created() override;
    void started() override { mStarted = true; }
    void Opening() override;
    void GetItems(const _USER_DATA& user, const ItemAction& action) const override;
    Places GetPlaces(const _USER_DATA& user) const override;
    void BuySlots(Action actionDone) override { AddSlot(std::move(actionDone)); }
    void OnClickItem(const Ref<IconSlot>& iconSlot) override;

private:
    void ShowAutoEquip();
    static Task ChangeEquip(eEQUIPSLOT slot, int32_t serial, bool putsOn);

    bool mStarted = false;
    bool changes_ = false; // true while equipping the best items
};
LAYOUT_COMPILED_ONCE(UIInventory)

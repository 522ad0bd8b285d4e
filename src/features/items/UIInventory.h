#pragma once

#include "engine/Task.h"
#include "features/items/ItemGrid.h"
#include "net/protocol/Enums.h"

/// The bag, in all windows that need it.
class UIInventory : public ItemGrid
{
public:
    void SetData(int32_t nNewFilterType) override;

    Ref<GameObject> goButtonInven; // has the buttons that only the window of the bag shows

    void OnAutoEquip();
    void OnSell();

    LAYOUT_HANDLERS(OnAutoEquip, OnSell)
    void buildParts(LayoutBuilder& builder) override;

    // ---- Requests, for every window
    /// The result: the item as it is now, or none when that failed.
    static void Send_ReqUseItem(const Held<_ITEM_DATA>& itemData, int32_t nCount, ItemCallback actionResult);
    /// The action hears only of success. Nothing is sent while the potion cools, nor in arenas.
    static void Send_ReqDrinkPotion(const Held<_ITEM_DATA>& itemData, Callback<void(bool)> actionResult);
    /// Has the server sort the bag, unless it did so within the last seconds.
    static void Send_ReqInventorySort(int32_t time, Action actionResponse = {});
    /// The action hears only of success.
    static void Send_ReqItemLockChange(int32_t nSerial, bool bLock, Action actionResponse = {});
    /// Asks how many places the player wants to buy. The action runs when he has.
    static void AddSlot(Action actionDone);
    /// Puts on what gives the most battle power.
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
    bool changes_ = false; // into the best equipment
};
LAYOUT_COMPILED_ONCE(UIInventory)

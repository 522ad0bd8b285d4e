#pragma once

#include "engine/Slots.h"
#include "engine/Unbuilt.h"
#include "net/protocol/records/Items.h"
#include "ui/UIInternalBase.h"

#include <functional>
#include <span>
#include <vector>

class IconSlot;
class UIInventorySort;
class UIItemInfoNew;

/// The bag: a slot for each item, by tabs, in the player's order. Each window that shows it says what a click does.
///
///     uiInventory->slotClickType = UIInventory::Select;
///     uiInventory->onClickItem = {this, &UIBatchSell::AddItem};
///     uiInventory->UpdateCondition(isBlocked, isSelected);
class UIInventory : public UIInternalBase
{
public:
    enum SlotClickType : int32_t {
        ItemInfo, // a click opens what there is to know of the item
        Select,   // clicks are for the window
    };
    SlotClickType slotClickType = ItemInfo;
    using ItemCallback = Callback<void(const Held<_ITEM_DATA>&)>;
    ItemCallback onClickItem, onPressItem, onPressItemRepeat; // Select
    Action onUpdateItemState;                                 // after each rebuild: what is blocked, selected, counted
    Callback<void(int32_t)> onUpdateFilterType;               // the player has chosen this tab
    int32_t resetPosition = -1; // scrolls to the start with the next layout; 0: stays; else to the item of this serial

    /// Shows the bag as it is now.
    void UpdateData() { UNBUILT(); }
    /// With another tab; -1: all.
    void SetData(int32_t nNewFilterType) { UNBUILT(); }
    /// Opens what is shown of an item again, from the present record.
    void RefleshItemInfo() { UNBUILT(); }
    void RefleshItem(int32_t nSerial) { UNBUILT(); }
    /// Marks this one only.
    void SetSelectIcon(int32_t nSerial) { UNBUILT(); }

    // ---- Slots of the present tab
    using SlotAction = std::function<void(const Ref<IconSlot>&)>;
    Ref<IconSlot> GetSlot(int32_t nSerial) const { UNBUILT(); }
    void GetSlots(const SlotAction& action) const { UNBUILT(); }
    void GetSlotsReverse(const SlotAction& action) const { UNBUILT(); }
    int32_t GetMaxKey() const { UNBUILT(); } // the highest serial
    int32_t GetActiveSlotCount() const { UNBUILT(); }

    // ---- Tabs: 0 weapons, 1 armour, 2 accessories, 3 soul stones, 4 supplies, 5 others, -1 all
    int32_t GetFilterType() const { UNBUILT(); }
    /// The tab to begin with, and those that can be chosen.
    void EnableTab(int32_t startTab, std::span<const bool> bEnabledTab) { UNBUILT(); }
    /// As soon as it shows. The action runs once the tab is there.
    void SetTab(int32_t tab, Action action = {}, bool notify = true) { UNBUILT(action); }
    /// The first of these, unless one of them shows already.
    void SetTab(std::span<const int32_t> tabs, Action action = {}) { UNBUILT(action); }
    void SetTabNextFrame(int32_t tab) { UNBUILT(); }
    void FilterType(int32_t type, bool bToggle) { UNBUILT(); }

    using Condition = std::function<bool(const Ref<IconSlot>&)>;
    using Count = std::function<int32_t(const Ref<IconSlot>&)>;
    /// Marks the slots, now and after each rebuild. Locked items are always blocked. Without a condition nothing is
    /// marked any more.
    void UpdateCondition(Condition blockCondition, Condition selectCondition = {}, Count countCondition = {},
                         int32_t tab = -1)
    {
        UNBUILT();
    }

    Opt<UIItemInfoNew> uiItemInfo;
    Opt<UIInventorySort> uiInventorySort;
    Opt<GameObject> goButton, goButtonInven; // groups of buttons, for windows to show or hide

    // ---- Requests, for every window
    /// The result: the item as it is now, or none when that failed.
    static void Send_ReqUseItem(const Held<_ITEM_DATA>& itemData, int32_t nCount, ItemCallback actionResult);
    /// The action hears only of success. Nothing is sent while the potion cools, nor in arenas.
    static void Send_ReqDrinkPotion(const Held<_ITEM_DATA>& itemData, Callback<void(bool)> actionResult);
    /// Has the server sort the bag, unless it did so within the last seconds.
    static void Send_ReqInventorySort(int32_t time, Action actionResponse = {}) { UNBUILT(actionResponse); }
    /// The action hears only of success.
    static void Send_ReqItemLockChange(int32_t nSerial, bool bLock, Action actionResponse = {}) { UNBUILT(); }
    /// Asks how many slots the player wants to buy.
    static void AddSlot(Action actionDone) { UNBUILT(); }
};

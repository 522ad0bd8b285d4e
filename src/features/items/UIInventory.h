#pragma once

#include "engine/Component.h"
#include "engine/Slots.h"
#include "engine/Unbuilt.h"

struct _ITEM_DATA;

/// The bag.
class UIInventory : public Component
{
public:
    void UpdateData() { UNBUILT(); }

    // ---- Requests, for every window
    /// The result: the item as it is now, or none when that failed.
    static void Send_ReqUseItem(const Held<_ITEM_DATA>& itemData, int32_t nCount,
                                Callback<void(const Held<_ITEM_DATA>&)> actionResult);
    /// The action hears only of success. Nothing is sent while the potion cools, nor in arenas.
    static void Send_ReqDrinkPotion(const Held<_ITEM_DATA>& itemData, Callback<void(bool)> actionResult);
    /// Has the server sort the bag, unless it did so within the last seconds.
    static void Send_ReqInventorySort(int32_t time, Action actionResponse = {}) { UNBUILT(actionResponse); }
};

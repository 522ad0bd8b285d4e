#pragma once

#include "engine/Callback.h"
#include "engine/Unbuilt.h"
#include "features/items/UIEquip.h"
#include "features/items/UIInventory.h"
#include "features/items/UIISocketStone.h"
#include "features/items/UIItemInfoNew.h"
#include "ui/NGUIBehaviour.h"
#include "ui/UITitlebar.h"

#include <optional>
#include <vector>

/// The bag and what the player wears.
class InterInventory : public NGUIBehaviour
{
public:
    Ref<UITitlebar> uiTitlebar;
    Ref<UIInventory> uiInventory;
    Ref<UIEquip> uiEquip;
    // To put stones into an item: what it is, and the stone.
    Opt<UIItemInfoNew> uiItemInfoStone;
    Opt<UIISocketStone> uiISocketStone;

    /// At once, or soon.
    void UpdateInvenData(bool immediate) { UNBUILT(); }
    void UpdateUICharacter() { UNBUILT(); }
    void ChangeGender(Action onChange) { UNBUILT(onChange); }
    /// Puts stones into an item from now on.
    void SetSocketItem(const Held<_ITEM_DATA>& socketItemData) { UNBUILT(); }
    /// Opens the panel that sells many things at once, or closes it.
    void OnBatchSell() { UNBUILT(); }
    /// What can be done with an item of the bag: for UIItemInfoNew::onUpdateButton.
    void ItemInfoButton_Inventory(const Ref<UIItemInfoNew>& uiItemInfo, const Held<_ITEM_DATA>& itemData,
                                  const _TABLE_ITEM* tblItem)
    {
        UNBUILT();
    }
    /// Whether something new is in it.
    static void CheckBadgePath(Callback<void(bool)> actionResult) { UNBUILT(actionResult); }
    /// The items that the player had seen when he closed the bag; none before he did.
    inline static std::optional<std::vector<uint32_t>> listTabLastData;
};

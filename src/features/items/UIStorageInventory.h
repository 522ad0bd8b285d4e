#pragma once

#include "features/items/ItemGrid.h"

/// What the player has put into the storage.
class UIStorageInventory : public ItemGrid
{
public:
    void SetData(int32_t nNewFilterType) override;
    /// Asks how many places the player wants to buy. The action runs when he has.
    static void AddSlot(Action actionDone);

protected:
    void GetItems(const _USER_DATA& user, const ItemAction& action) const override;
    Places GetPlaces(const _USER_DATA& user) const override;
    void BuySlots(Action actionDone) override { AddSlot(std::move(actionDone)); }
};
LAYOUT_COMPILED_ONCE(UIStorageInventory)

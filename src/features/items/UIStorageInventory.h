#pragma once

#include "features/items/ItemGrid.h"

/// Item grid of the player's storage.
class UIStorageInventory : public ItemGrid
{
public:
    void SetData(int32_t nNewFilterType) override;
    /// Asks how many storage slots to buy. `actionDone` runs after a purchase.
    static void AddSlot(Action actionDone);

protected:
    void GetItems(const _USER_DATA& user, const ItemAction& action) const override;
    Places GetPlaces(const _USER_DATA& user) const override;
    void BuySlots(Action actionDone) override { AddSlot(std::move(actionDone)); }
};
LAYOUT_COMPILED_ONCE(UIStorageInventory)

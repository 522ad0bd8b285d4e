/*
 * Adapts the general item grid to the guild storage by overriding where items and the place count
 * come from.
 */
#pragma once

#include "features/items/ItemGrid.h"

/// Item grid of the guild storage.
class UIGuildStorageInventory : public ItemGrid
{
protected:
    void created() override;
    void GetItems(const _USER_DATA& user, const ItemAction& action) const override;
    Places GetPlaces(const _USER_DATA& user) const override;
};
LAYOUT_COMPILED_ONCE(UIGuildStorageInventory)

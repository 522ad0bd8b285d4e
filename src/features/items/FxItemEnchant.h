#pragma once

#include "features/items/FxItemUpgrade.h"

/// What plays when an item has been enchanted. Then the result shows, and `fxDone` runs.
class FxItemEnchant : public FxItemUpgrade
{
public:
    /// `addData` may be none.
    void OnOpen(const Held<_ITEM_DATA>& targetData, const Held<_ITEM_DATA>& sacrificeData,
                const Held<_ITEM_DATA>& addData, const Held<_ITEM_DATA>& createdItem, Action fxDone);
};

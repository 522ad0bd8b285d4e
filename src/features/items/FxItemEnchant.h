#pragma once

#include "features/items/FxItemUpgrade.h"

/// Animation of enchanting an item. Afterwards shows the result and calls `fxDone`.
class FxItemEnchant : public FxItemUpgrade
{
public:
    /// Opens the animation. `addData`: an optional second material, or null.
    void OnOpen(const Held<_ITEM_DATA>& targetData, const Held<_ITEM_DATA>& sacrificeData,
                const Held<_ITEM_DATA>& addData, const Held<_ITEM_DATA>& createdItem, Action fxDone);
};

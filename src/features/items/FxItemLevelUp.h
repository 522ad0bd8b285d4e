#pragma once

#include "features/items/FxItemUpgrade.h"

/// Animation of raising an item's level, grade or maximum level. Afterwards shows the result and calls `fxDone`.
class FxItemLevelUp : public FxItemUpgrade
{
public:
    /// Opens the animation. `lastDataCount`: how many units of an experience material are used up. The icon of the material
    /// shows this number.
    void OnOpen(const Held<_ITEM_DATA>& targetData, const Held<_ITEM_DATA>& sacrificeData,
                const Held<_ITEM_DATA>& createdItem, Action fxDone, int32_t lastDataCount);
};

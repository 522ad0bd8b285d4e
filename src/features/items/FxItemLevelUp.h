#pragma once

#include "features/items/FxItemUpgrade.h"

/// What plays when the level of an item has risen, or the item itself. Then the result shows, and `fxDone` runs.
class FxItemLevelUp : public FxItemUpgrade
{
public:
    /// `lastDataCount` is how many of the sacrifice were used, as it shows for materials.
    void OnOpen(const Held<_ITEM_DATA>& targetData, const Held<_ITEM_DATA>& sacrificeData,
                const Held<_ITEM_DATA>& createdItem, Action fxDone, int32_t lastDataCount);
};

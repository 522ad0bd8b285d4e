#pragma once

#include "features/items/FxItemUpgrade.h"

/// What plays when two items have become one. Then the result shows, and `fxDone` runs.
class FxItemCombine : public FxItemUpgrade
{
public:
    void OnOpen(const Held<_ITEM_DATA>& targetData, const Held<_ITEM_DATA>& sacrificeData,
                const Held<_ITEM_DATA>& createdItem, Action fxDone);
};

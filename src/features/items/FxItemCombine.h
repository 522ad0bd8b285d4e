#pragma once

#include "features/items/FxItemUpgrade.h"

/// Animation of combining two items. Afterwards shows the result and calls `fxDone`.
class FxItemCombine : public FxItemUpgrade
{
public:
    void OnOpen(const Held<_ITEM_DATA>& targetData, const Held<_ITEM_DATA>& sacrificeData,
                const Held<_ITEM_DATA>& createdItem, Action fxDone);
};

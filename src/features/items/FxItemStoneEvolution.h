#pragma once

#include "features/items/FxItemUpgrade.h"

/// Animation of an upgrade that shows only one item. Afterwards shows the result and calls `fxDone`.
class FxItemStoneEvolution : public FxItemUpgrade
{
public:
    void OnOpen(const Held<_ITEM_DATA>& targetData, const Held<_ITEM_DATA>& createdItem, Action fxDone)
    {
        Play(targetData, createdItem, std::move(fxDone), Timeline());
    }
    static std::span<const Step> Timeline();
};

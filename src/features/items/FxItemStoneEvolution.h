#pragma once

#include "features/items/FxItemUpgrade.h"

/// Upgrade animation that shows the upgraded item without its materials. Afterwards shows the result and calls `fxDone`.
class FxItemStoneEvolution : public FxItemUpgrade
{
public:
    void OnOpen(const Held<_ITEM_DATA>& targetData, const Held<_ITEM_DATA>& createdItem, Action fxDone)
    {
        Play(targetData, createdItem, std::move(fxDone), Timeline());
    }
    static std::span<const Step> Timeline();
};

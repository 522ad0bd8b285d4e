#pragma once

#include "features/items/FxItemUpgrade.h"

/// What plays when an item has changed without another one. Then the result shows, and `fxDone` runs.
class FxItemStoneEvolution : public FxItemUpgrade
{
public:
    void OnOpen(const Held<_ITEM_DATA>& targetData, const Held<_ITEM_DATA>& createdItem, Action fxDone)
    {
        Play(targetData, createdItem, std::move(fxDone), Timeline());
    }
    static std::span<const Step> Timeline();
};

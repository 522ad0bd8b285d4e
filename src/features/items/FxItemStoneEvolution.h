#pragma once

#include "engine/Slots.h"
#include "engine/Unbuilt.h"
#include "net/protocol/records/Items.h"
#include "ui/UIInternalBase.h"

/// What plays when an item has changed without another one. Then the result shows, and `fxDone` runs.
class FxItemStoneEvolution : public UIInternalBase
{
public:
    void OnOpen(const Held<_ITEM_DATA>& targetData, const Held<_ITEM_DATA>& createdItem, Action fxDone)
    {
        UNBUILT(fxDone);
    }
};

#pragma once

#include "engine/Slots.h"
#include "engine/Unbuilt.h"
#include "net/protocol/records/Items.h"
#include "ui/UIInternalBase.h"

/// What plays when the level of an item has risen, or the item itself. Then the result shows, and `fxDone` runs.
class FxItemLevelUp : public UIInternalBase
{
public:
    /// `lastDataCount` is how many of the sacrifice were used, as it shows for materials.
    void OnOpen(const Held<_ITEM_DATA>& targetData, const Held<_ITEM_DATA>& sacrificeData,
                const Held<_ITEM_DATA>& createdItem, Action fxDone, int32_t lastDataCount)
    {
        UNBUILT(fxDone);
    }
};

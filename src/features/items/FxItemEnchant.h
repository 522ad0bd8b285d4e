#pragma once

#include "engine/Slots.h"
#include "engine/Unbuilt.h"
#include "net/protocol/records/Items.h"
#include "ui/UIInternalBase.h"

/// What plays when an item has been enchanted. Then the result shows, and `fxDone` runs.
class FxItemEnchant : public UIInternalBase
{
public:
    /// `addData` may be none.
    void OnOpen(const Held<_ITEM_DATA>& targetData, const Held<_ITEM_DATA>& sacrificeData,
                const Held<_ITEM_DATA>& addData, const Held<_ITEM_DATA>& createdItem, Action fxDone)
    {
        UNBUILT(fxDone);
    }
};

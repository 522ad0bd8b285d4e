#pragma once

#include "engine/Slots.h"
#include "engine/Unbuilt.h"
#include "net/protocol/records/Items.h"
#include "ui/UIInternalBase.h"

/// Raises the level of stones, in the smithy.
class UIItemUpgradeStonLevelUp : public UIInternalBase
{
public:
    /// The next one is the stone in this socket of an item; with none and -1, it is what the player chooses.
    void ChangeTargetItemDataStone(const Held<_ITEM_DATA>& itemData, int32_t stoneIndex) { UNBUILT(); }
};

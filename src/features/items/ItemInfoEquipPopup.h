#pragma once

#include "engine/Slots.h"
#include "engine/Unbuilt.h"
#include "net/protocol/records/Items.h"
#include "ui/UIInternalBase.h"

/// A small card of something to wear, to lay beside another one.
class ItemInfoEquipPopup : public UIInternalBase
{
public:
    void SetData(const Held<_ITEM_DATA>& item) { UNBUILT(); }
    /// One that the player does not have.
    void SetData(int32_t nItemID) { UNBUILT(); }
    /// How the other one differs from what is on the card.
    void UpdateAbilityCompare(const Held<_ITEM_DATA>& itemCompare) { UNBUILT(); }
};

#pragma once

#include "engine/Unbuilt.h"
#include "ui/IconSlot.h"
#include "ui/UIInternalBase.h"

/// The sockets of a treasure.
class UITreasure4Stone : public UIInternalBase
{
public:
    /// The one that the player has chosen, or none.
    Ref<IconSlot> GetSelectStoneSlot() const { UNBUILT(); }
    /// Puts a stone of the bag into it.
    void Send_ReqGiboStoneSlotIn(int32_t nStoneSerial) { UNBUILT(); }
    void Send_ReqGiboStoneSlotOut() { UNBUILT(); }
};

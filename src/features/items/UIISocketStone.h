#pragma once

#include "engine/Slots.h"
#include "engine/Unbuilt.h"
#include "net/protocol/records/Items.h"
#include "ui/UIInternalBase.h"

struct _TABLE_ITEM;

/// A stone that could go into the chosen socket of an item, or of a treasure.
class UIISocketStone : public UIInternalBase
{
public:
    /// Shows it, if it is a stone.
    void SetData(const Held<_ITEM_DATA>& stone) { UNBUILT(); }
    /// After another socket was chosen.
    void UpdateButton() { UNBUILT(); }
    /// Whether a stone may go into a socket: costumes have one for stones that last, and three for others.
    static bool CheckCostumeSlot(eITEMTYPE itemType, int32_t slot, uint32_t dwItemPeriod) { UNBUILT(); }
    /// Takes the stone out of a socket, for a fee that the player is asked for. The action gets the item without it.
    static void Send_ReqStoneSlotOut(int32_t slot, int32_t itemSerial,
                                     Callback<void(const Held<_ITEM_DATA>&)> actionSuccess)
    {
        UNBUILT();
    }
};

#pragma once

#include "engine/Slots.h"
#include "engine/Unbuilt.h"
#include "features/items/UIItemInfoNew.h"
#include "net/protocol/Enums.h"
#include "ui/UIInternalBase.h"

struct _CREATURE_PC;
struct _USER_DATA;

/// A character with what it wears, as a part of several windows.
class UIEquip : public UIInternalBase
{
public:
    /// The record of the player's own account, and none for others.
    void UpdateData(const Held<_CREATURE_PC>& creaturePC, const Held<_USER_DATA>& userData) { UNBUILT(); }
    void UpdateData() { UNBUILT(); }
    void SetCreaturePC(const Held<_CREATURE_PC>& creaturePC) { UNBUILT(); }
    void SetItemInfoType(UIItemInfoNew::ItemInfoType type) { UNBUILT(); }
    /// Opens what is shown of an item again, from the present record.
    void RefleshItemInfo() { UNBUILT(); }
    /// Marks this slot only; -1: none.
    void SetSelectIcon(eEQUIPSLOT equipSlot) { UNBUILT(); }
    void SetSelectIcon(eCOSTUMESLOT costumeSlot) { UNBUILT(); }
    void UpdateLock() { UNBUILT(); }

    // ---- Requests, for every window. The result tells whether it was done. Without a slot or a serial nothing is sent,
    //      and nobody is called.
    using Result = Callback<void(bool)>;
    static void Send_ReqEquipItem(eEQUIPSLOT slot, int32_t serial, Result result) { UNBUILT(result); }
    static void Send_ReqUnEquipItem(eEQUIPSLOT slot, int32_t serial, Result result) { UNBUILT(result); }
    static void Send_ReqEquipCostume(eCOSTUMESLOT slot, int32_t serial, Result result) { UNBUILT(result); }
    static void Send_ReqUnEquipCostume(eCOSTUMESLOT slot, int32_t serial, Result result) { UNBUILT(result); }
    /// Puts it on, or takes it off.
    static void ChangeEquip(const Held<_ITEM_DATA>& itemData, const _TABLE_ITEM& tbl, Result actionResult)
    {
        UNBUILT(actionResult);
    }
    /// Reads the own character again after something that it may wear has changed. The result is its record, or none
    /// when it does not wear the item.
    static void UpdateCreaturePC_EquipItem(const Held<_ITEM_DATA>& itemData,
                                           Callback<void(const Held<_CREATURE_PC>&)> actionResult)
    {
        UNBUILT(actionResult);
    }
};

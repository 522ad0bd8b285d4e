#pragma once

#include "net/protocol/Enums.h"

#include <cstdint>

struct _CREATURE_PC;
struct _PET_DATA;
struct _USER_DATA;

/// Whether characters can wear items of this type: equipment, costumes and auras such as a lantern.
constexpr bool CanBeWorn(eITEMTYPE type)
{
    using enum eITEMTYPE;
    return type == ITEMTYPE_EQUIP || type == ITEMTYPE_COSTUME || type == ITEMTYPE_EQUIP_AURA;
}

// Returns the slot for an item type, of two slots the free or weaker one; -1 if it cannot be worn. Null: all slots are free.
int32_t GetEquipSlot(eEQUIPTYPE type, const _USER_DATA* user);
int32_t GetEquipSlot(eEQUIPTYPE type, const _CREATURE_PC* creature);
int32_t GetEquipSlot(eEQUIPTYPE type, const _PET_DATA* pet);

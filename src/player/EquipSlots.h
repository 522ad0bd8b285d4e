#pragma once

#include "net/protocol/Enums.h"

#include <cstdint>

struct _CREATURE_PC;
struct _PET_DATA;
struct _USER_DATA;

// Where an item of a type goes when it is put on; -1 when it cannot be worn. Of two rings the weaker one is replaced. Nobody's
// slots are free.
int32_t GetEquipSlot(eEQUIPTYPE type, const _USER_DATA* user);
int32_t GetEquipSlot(eEQUIPTYPE type, const _CREATURE_PC* creature);
int32_t GetEquipSlot(eEQUIPTYPE type, const _PET_DATA* pet);

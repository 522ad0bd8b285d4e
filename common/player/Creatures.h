#pragma once

// Characters in a zone.

#include "engine/Math.h"
#include "net/protocol/records/Values.h"

#include <cstdint>

struct _CREATURE_PC;

inline Vec3 Vector3(const _VECTOR3& vector) { return {vector.x, vector.y, vector.z}; }

/// Tidies its texts as they came from the server.
void ClearEmptySpace(_CREATURE_PC& creature);
/// The battle power.
float GetPower(const _CREATURE_PC& creature);
/// Whoever waits to be let in is in none.
bool IsInGuild(const _CREATURE_PC& creature);

/// It or one of its pets wears the item.
bool IsEquip(const _CREATURE_PC& creature, int32_t serial);
/// -1 when it does not wear it.
int32_t GetEquipSlot(const _CREATURE_PC& creature, int32_t serial);
int32_t GetEquipCostumeSlot(const _CREATURE_PC& creature, int32_t serial);

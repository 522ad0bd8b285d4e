#pragma once

// Helpers for characters in a zone.

#include "engine/Math.h"
#include "net/protocol/records/Values.h"

#include <cstdint>

struct _CREATURE_PC;

inline Vec3 Vector3(const _VECTOR3& vector) { return {vector.x, vector.y, vector.z}; }

/// Trims all texts of the character, such as the name, and converts them to lower case.
void ClearEmptySpace(_CREATURE_PC& creature);
/// Returns the battle power.
float GetPower(const _CREATURE_PC& creature);
/// Whether the character is a guild member. Applicants are not.
bool IsInGuild(const _CREATURE_PC& creature);

/// Whether the item is among the character's equipment or costumes, or equipped by one of its summoned pets.
bool IsEquip(const _CREATURE_PC& creature, int32_t serial);
/// Returns the item's slot in `creature.EquipItem`, or -1.
int32_t GetEquipSlot(const _CREATURE_PC& creature, int32_t serial);
int32_t GetEquipCostumeSlot(const _CREATURE_PC& creature, int32_t serial);

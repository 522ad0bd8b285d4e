#pragma once

// What the player's presets hold: equipment, costumes and effects by serial, pets by id. And where an item can be worn, be it by
// the player, another character or a pet. Where something is not found, the answer is -1.

#include "engine/Slots.h"
#include "net/protocol/Enums.h"
#include "net/protocol/records/Items.h"

#include <array>
#include <cstdint>
#include <span>

struct _CREATURE_PC;
struct _DECK_DATA;
struct _PET_DATA;
struct _USER_DATA;

/// The present preset.
_DECK_DATA& CurrentDeck(_USER_DATA& user);
const _DECK_DATA& CurrentDeck(const _USER_DATA& user);
const _DECK_DATA& ArenaDeck(const _USER_DATA& user);

// ---- Where an item is worn
/// In the present preset, or in the first that has it.
int32_t GetEquipSlot(const _USER_DATA& user, int32_t serial, bool allPresets = false);
int32_t GetEquipCostumeSlot(const _USER_DATA& user, int32_t serial, bool allPresets = false);
int32_t GetEquipCoupleSlot(const _USER_DATA& user, int32_t serial, bool allPresets = false);
int32_t GetEquipSlotEffect(const _USER_DATA& user, int32_t serial, bool allPresets = false);
bool IsEquip(const _USER_DATA& user, int32_t serial, bool allPresets = false, bool costume = false);
/// By the player in any preset, whatever the place, or by one of his pets: then it cannot be used up, sold or given away.
bool IsWorn(const _USER_DATA& user, int32_t serial);
/// Somebody has put something into it, such as levels or soulstones. Nothing that chooses for the player takes it.
bool IsImproved(const _ITEM_DATA& item);
inline bool IsEquipEffect(const _USER_DATA& user, int32_t serial, bool allPresets = false)
{
    return GetEquipSlotEffect(user, serial, allPresets) != -1;
}
/// None where no costume is worn.
std::array<Held<_ITEM_DATA>, +eCOSTUMESLOT::TOTAL_COSTUMESLOT> GetItemData_EquipCostume(const _USER_DATA& user);

/// The preset that has it: the present one, if it does.
int32_t GetPreset_EquipItem(const _USER_DATA& user, int32_t serial);
int32_t GetPreset_EquipCostume(const _USER_DATA& user, int32_t serial);
int32_t GetPreset_EquipCouple(const _USER_DATA& user, int32_t serial);
/// For lists that begin with what is worn: 3 in the present preset, 2 in another, 1 by a pet, 0 nowhere.
int32_t PresetOrder(const _USER_DATA& user, const _ITEM_DATA& item);

// ---- Pets
/// The preset that has the pet: the present one, if it does.
int32_t GetDeckIndex(const _USER_DATA& user, int32_t petID);
bool IsEquipPet(const _USER_DATA& user, int32_t petID);
bool IsSummonPet(const _USER_DATA& user, int32_t petID);

// ---- Where an item of a type can be worn
/// Of a pet's two rings, that of the first.
int32_t FirstPetSlot(eEQUIPTYPE type);
int32_t GetCostumeSlot(eEQUIPTYPE type);
int32_t GetCoupleSlot(eEQUIPTYPE type);
/// Which kind of pet can wear it.
ePETTYPE GetPetType(eEQUIPTYPE type);

// ---- Sets of four: weapon, armour, gauntlets and boots, or a pet's helmet, saddle, armour and boots
/// How many are worn, and which. `lowestEnchant` is 0 unless all are.
int32_t IsEquipSetItem(const _CREATURE_PC& creature, uint32_t setID, std::array<bool, 4>& worn, int32_t& lowestEnchant);
int32_t IsEquipSetItem(const _PET_DATA& pet, const _USER_DATA& user, uint32_t setID, std::array<bool, 4>& worn,
                       int32_t& lowestEnchant);

// ---- What the server says
/// Takes what the own character wears.
void UpdateEquip(_USER_DATA& user, const _CREATURE_PC& creature);
/// Logs in what presets differ.
void DiffLog(const _USER_DATA& user, std::span<const _DECK_DATA> newDecks);
void DiffLog(const _DECK_DATA& deck, int32_t index, const _DECK_DATA& newDeck);

#pragma once

// Equipment presets: equipment, costumes and effects by serial, pets by id; and the slots where items fit, on the player, other
// characters and pets. Functions return -1 if nothing is found.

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

/// Returns the current preset.
_DECK_DATA& CurrentDeck(_USER_DATA& user);
const _DECK_DATA& CurrentDeck(const _USER_DATA& user);
const _DECK_DATA& ArenaDeck(const _USER_DATA& user);

// ---- Slots of equipped items
/// Returns the item's slot in the equipment (`nEquipItem`) of the current preset or, with `allPresets`, of the first preset
/// that contains it; -1 if there is none.
int32_t GetEquipSlot(const _USER_DATA& user, int32_t serial, bool allPresets = false);
int32_t GetEquipCostumeSlot(const _USER_DATA& user, int32_t serial, bool allPresets = false);
int32_t GetEquipCoupleSlot(const _USER_DATA& user, int32_t serial, bool allPresets = false);
int32_t GetEquipSlotEffect(const _USER_DATA& user, int32_t serial, bool allPresets = false);
bool IsEquip(const _USER_DATA& user, int32_t serial, bool allPresets = false, bool costume = false);
/// Whether the item is equipped by the player in any preset, or by a pet. Such an item cannot be consumed, sold or given away.
bool IsWorn(const _USER_DATA& user, int32_t serial);
/// Whether the item differs from a new one, for example in its level or stones. Ignores count, lock and expiry.
bool IsImproved(const _ITEM_DATA& item);
inline bool IsEquipEffect(const _USER_DATA& user, int32_t serial, bool allPresets = false)
{
    return GetEquipSlotEffect(user, serial, allPresets) != -1;
}
/// Returns the equipped costumes; null for slots without one.
std::array<Held<_ITEM_DATA>, +eCOSTUMESLOT::TOTAL_COSTUMESLOT> GetItemData_EquipCostume(const _USER_DATA& user);

/// Returns the index of a preset whose equipment (`nEquipItem`) contains the item, or -1. Prefers the current preset.
int32_t GetPreset_EquipItem(const _USER_DATA& user, int32_t serial);
int32_t GetPreset_EquipCostume(const _USER_DATA& user, int32_t serial);
int32_t GetPreset_EquipCouple(const _USER_DATA& user, int32_t serial);
/// Returns a key for sorting items: 3 for equipment and costumes of the current preset, 2 for those of another preset, 1 for
/// items that a pet has equipped, 0 for all other items.
int32_t PresetOrder(const _USER_DATA& user, const _ITEM_DATA& item);

// ---- Pets
/// Returns the index of a preset that contains the pet, preferably of the current one; -1 if there is none.
int32_t GetDeckIndex(const _USER_DATA& user, int32_t petID);
bool IsEquipPet(const _USER_DATA& user, int32_t petID);
bool IsSummonPet(const _USER_DATA& user, int32_t petID);

// ---- Slots by item type
/// Returns the pet slot for an item type, or -1. Rings have two slots: returns the first.
int32_t FirstPetSlot(eEQUIPTYPE type);
int32_t GetCostumeSlot(eEQUIPTYPE type);
int32_t GetCoupleSlot(eEQUIPTYPE type);
/// Returns the type of pet that can equip the item.
ePETTYPE GetPetType(eEQUIPTYPE type);

// ---- Item sets of four: weapon, armour, gauntlets and boots, or a pet's helmet, saddle, armour and boots
/// Returns how many pieces of the set are equipped. `lowestEnchant` is 0 unless the set is complete.
int32_t IsEquipSetItem(const _CREATURE_PC& creature, uint32_t setID, std::array<bool, 4>& worn, int32_t& lowestEnchant);
int32_t IsEquipSetItem(const _PET_DATA& pet, const _USER_DATA& user, uint32_t setID, std::array<bool, 4>& worn,
                       int32_t& lowestEnchant);

// ---- Updates from the server
/// Copies the equipment of the player's own character to the current preset and the inventory. Ignores other characters.
void UpdateEquip(_USER_DATA& user, const _CREATURE_PC& creature);
/// Logs the differences between the player's presets and `newDecks`.
void DiffLog(const _USER_DATA& user, std::span<const _DECK_DATA> newDecks);
void DiffLog(const _DECK_DATA& deck, int32_t index, const _DECK_DATA& newDeck);

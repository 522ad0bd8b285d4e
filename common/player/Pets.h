#pragma once

// Pets. For their adventures, see player/Progress.h; for presets and equipment slots, player/Presets.h.

#include "engine/Slots.h"
#include "net/protocol/records/User.h"

#include <cstdint>
#include <functional>
#include <string>

using PetSlots = Slots<_PET_DATA, 30>;

constexpr int32_t highestPetLevel = 10;

/// Returns the player's record of the pet with this id, or null.
Held<_PET_DATA> GetPet(const _USER_DATA& user, int32_t petID);
Held<_PET_DATA> GetPetData(const PetSlots& pets, int32_t petID);
/// Returns the pet's index in _USER_DATA::PetData; 0 also if the array does not contain the pet.
int32_t GetPetIndex(const _USER_DATA& user, int32_t petID);
void ValidPetData(const PetSlots& pets, const std::function<void(int32_t index, const Held<_PET_DATA>&)>& action);

/// Adds or updates a pet.
void UpdatePetData(_USER_DATA& user, const _PET_DATA& newPet);
/// Copies a pet with the serials of its equipment, but without the item records.
void Set(_PET_DATA& pet, const _PET_DATA& source);

/// Returns the pet's slot with this item, or -1.
int32_t GetEquipSlot(const _PET_DATA& pet, int32_t serial);
/// Returns the pet that has equipped the item, or null.
Held<_PET_DATA> GetPetOfItem(const PetSlots& pets, int32_t serial);

/// Formats a pet for the log.
std::string ToString2(const _PET_DATA& pet);

#pragma once

// Pets. Their adventures: player/Progress.h. Which of them the presets hold, and what they can wear: player/Presets.h.

#include "engine/Slots.h"
#include "net/protocol/records/User.h"

#include <cstdint>
#include <functional>
#include <string>

using PetSlots = Slots<_PET_DATA, 30>;

constexpr int32_t highestPetLevel = 10;

/// None when the player does not have it.
Held<_PET_DATA> GetPet(const _USER_DATA& user, int32_t petID);
Held<_PET_DATA> GetPetData(const PetSlots& pets, int32_t petID);
/// 0 also when the player does not have it.
int32_t GetPetIndex(const _USER_DATA& user, int32_t petID);
void ValidPetData(const PetSlots& pets, const std::function<void(int32_t index, const Held<_PET_DATA>&)>& action);

/// Takes a pet, known or new.
void UpdatePetData(_USER_DATA& user, const _PET_DATA& newPet);
/// All but the records of what it wears, of which it has the serials.
void Set(_PET_DATA& pet, const _PET_DATA& source);

/// Where it wears an item, or -1.
int32_t GetEquipSlot(const _PET_DATA& pet, int32_t serial);
/// The pet that wears an item, or none.
Held<_PET_DATA> GetPetOfItem(const PetSlots& pets, int32_t serial);

/// For the log.
std::string ToString2(const _PET_DATA& pet);

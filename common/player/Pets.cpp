/*
 * Looks up and updates pets in the player's fixed set of pet slots, where pet id 0 marks a free
 * slot. Lookups return a Held that refers to the stored pet, so UpdatePetData changes the player's
 * record through it.
 */
#include "player/Pets.h"

#include "core/StringMng.h"

Held<_PET_DATA> GetPet(const _USER_DATA& user, int32_t petID) { return GetPetData(user.PetData, petID); }

Held<_PET_DATA> GetPetData(const PetSlots& pets, int32_t petID)
{
    return pets.find([&](const _PET_DATA& pet) { return pet.nPetID == petID; });
}

int32_t GetPetIndex(const _USER_DATA& user, int32_t petID)
{
    for (size_t i = 0; i < user.PetData.size(); ++i)
        if (user.PetData[i].nPetID == petID) return static_cast<int32_t>(i);
    return 0;
}

void ValidPetData(const PetSlots& pets, const std::function<void(int32_t, const Held<_PET_DATA>&)>& action)
{
    for (size_t i = 0; i < pets.size(); ++i)
        if (pets[i].nPetID != 0) action(static_cast<int32_t>(i), pets.held(i));
}

void UpdatePetData(_USER_DATA& user, const _PET_DATA& newPet)
{
    Held<_PET_DATA> pet = GetPet(user, newPet.nPetID);
    // A new pet takes the first free slot. If there is none, the pet is dropped.
    if (!pet) pet = GetPet(user, 0);
    if (pet) Set(*pet, newPet);
}

void Set(_PET_DATA& pet, const _PET_DATA& source)
{
    pet.nPetID = source.nPetID;
    pet.nLevel = source.nLevel;
    pet.nCount = source.nCount;
    pet.eState = source.eState;
    pet.nEquipPetItem = source.nEquipPetItem;
}

int32_t GetEquipSlot(const _PET_DATA& pet, int32_t serial)
{
    const auto found = std::ranges::find(pet.nEquipPetItem, serial);
    // Without the check of nPetID, serials left in a free slot could match. The index counts
    // within nEquipPetItem.
    return pet.nPetID == 0 || found == pet.nEquipPetItem.end() ? -1 : int32_t(found - pet.nEquipPetItem.begin());
}

Held<_PET_DATA> GetPetOfItem(const PetSlots& pets, int32_t serial)
{
    // 0 stands for an empty equipment slot, so without this check, the first pet with such a slot
    // would be returned.
    if (serial == 0) return nullptr;
    return pets.find([&](const _PET_DATA& pet) { return GetEquipSlot(pet, serial) != -1; });
}

std::string ToString2(const _PET_DATA& pet)
{
    const auto& items = pet.nEquipPetItem;
    return StringMng::Format("PetID: {0}, Lv: {1},Count: {2},State: {3} [{4} {5} {6} {7} {8} {9} {10}]", pet.nPetID,
                             pet.nLevel, pet.nCount, +pet.eState, items[0], items[1], items[2], items[3], items[4],
                             items[5], items[6]);
}

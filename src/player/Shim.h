/*
 * Small helpers that sort item slots by descending id, fill in an item record and store a pet's
 * data.
 */
#pragma once
#include "net/protocol/records/User.h"
inline void Sort(Slots<_ITEM_DATA, 250>& items)
{
    items.sort([](const _ITEM_DATA& a, const _ITEM_DATA& b) { return a.nItemID > b.nItemID; });
}
inline void Set(_ITEM_DATA& item, int32_t id, int32_t count)
{
    item = {};
    item.nSerial = -1;
    item.nItemID = id;
    item.nCount = count;
    item.nLevel = 1;
}
inline void UpdatePetData(_USER_DATA& user, const _PET_DATA& data)
{
    /* The first pass looks for the pet's own entry, the second for one with id 0. If there is
       neither, nothing is stored. */
    for (int32_t id : {data.nPetID, 0})
        for (auto& pet : user.PetData)
            if (pet.nPetID == id) return void(pet = data);
}

/*
 * Searches and changes the item slots of the guild storage, and reads the guild's name and mark.
 * Serial 0 marks an empty slot, so finding a free slot is the same search as finding an item.
 */
#include "player/MunpaStorage.h"

std::string GetMunpaName(const _USER_DATA& user) { return user.MunpaData.szMunpaName.str(); }

std::string GetMunpaMark(const _USER_DATA& user)
{
    // Works on a copy, so the user data keeps its NULs.
    auto mark = user.MunpaData.szMark;
    mark.removeNuls();
    return mark.str();
}

void UpdateItemData(_MUNPA_STORAGE& storage, const _MUNPA_STORAGE_ITEM& newItem)
{
    // Serial 0 would match an empty slot, so such items are refused first.
    if (newItem.nSerial < 1) return;
    int32_t slot = GetItemData(storage, newItem.nSerial);
    // A known serial is overwritten in place, a new one takes the first empty slot. With no slot
    // left, the storage stays unchanged.
    if (slot == -1) slot = EmptyInvenSlot(storage);
    if (slot != -1) storage.ItemData[slot] = newItem;
}

int32_t GetItemData(const _MUNPA_STORAGE& storage, int32_t serial)
{
    const auto found = std::ranges::find(storage.ItemData, serial, &_MUNPA_STORAGE_ITEM::nSerial);
    return found == storage.ItemData.end() ? -1 : static_cast<int32_t>(found - storage.ItemData.begin());
}

int32_t EmptyInvenSlot(const _MUNPA_STORAGE& storage) { return GetItemData(storage, 0); }

const _MUNPA_STORAGE_ITEM* GetItemData_ItemID(const _MUNPA_STORAGE& storage, int32_t itemID, int32_t needCount)
{
    // One stack must hold the whole amount: two stacks of 5 do not satisfy a need of 8.
    if (itemID > 0)
        for (const _MUNPA_STORAGE_ITEM& item : storage.ItemData)
            if (item.nSerial != 0 && item.nItemID == itemID && item.nCount >= needCount) return &item;
    return nullptr;
}

int64_t GetItemData_ItemCount(const _MUNPA_STORAGE& storage, int32_t itemID)
{
    int64_t count = 0;
    for (const _MUNPA_STORAGE_ITEM& item : storage.ItemData)
        if (item.nItemID == itemID) count += item.nCount;
    return count;
}

bool Equals2(const _MUNPA_STORAGE_ITEM& a, const _MUNPA_STORAGE_ITEM& b)
{
    return a.nSerial == b.nSerial && a.nItemID == b.nItemID && a.nCount == b.nCount;
}

#pragma once

// The player's guild and its storage.

#include "net/protocol/records/Groups.h"

#include <cstdint>
#include <string>

std::string GetMunpaName(const _USER_DATA& user);
std::string GetMunpaMark(const _USER_DATA& user);

/// Updates or adds an item.
void UpdateItemData(_MUNPA_STORAGE& storage, const _MUNPA_STORAGE_ITEM& newItem);
/// Returns the slot of an item; -1 if there is none.
int32_t GetItemData(const _MUNPA_STORAGE& storage, int32_t serial);
int32_t EmptyInvenSlot(const _MUNPA_STORAGE& storage);
/// Returns the first stack with at least `needCount` items, or null.
const _MUNPA_STORAGE_ITEM* GetItemData_ItemID(const _MUNPA_STORAGE& storage, int32_t itemID, int32_t needCount);
int64_t GetItemData_ItemCount(const _MUNPA_STORAGE& storage, int32_t itemID);
bool Equals2(const _MUNPA_STORAGE_ITEM& a, const _MUNPA_STORAGE_ITEM& b);

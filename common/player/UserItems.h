#pragma once

// The player's points, bag and storage. Where items are worn: player/Presets.h.
//
// A window that shows an item keeps it as it is found here. Whatever becomes of the bag, it stays the same item; once
// it is gone from the bag, it is empty.

#include "engine/Slots.h"
#include "net/protocol/Enums.h"
#include "net/protocol/records/Items.h"

#include <cstdint>
#include <functional>
#include <span>
#include <vector>

struct _TABLE_ITEM;
struct _USER_DATA;

using ItemSlots = Slots<_ITEM_DATA, 250>;

// ---- Points
/// Of the item type of a currency; 0 for any other.
int32_t GetPointByItemType(const _USER_DATA& user, eITEMTYPE type);
void SetPointByItemType(_USER_DATA& user, eITEMTYPE type, int32_t value);
/// Points never leave their range, whatever is added.
void AddPoint(int32_t& point, int64_t amount);
/// False when there was nothing to add.
bool AddPoint(_USER_DATA& user, std::span<const int32_t> points);

/// What the tables say of an item, or none.
const _TABLE_ITEM* rowOf(const _ITEM_DATA& item);

// ---- Finding items. None, or -1, when there is no such item
int32_t GetItemDataIndex(const ItemSlots& items, int32_t serial);
Held<_ITEM_DATA> GetItemData(const ItemSlots& items, int32_t serial);
/// In the bag, as everything below.
Held<_ITEM_DATA> GetItemData(const _USER_DATA& user, int32_t serial);
Held<_ITEM_DATA> GetStorageData(const _USER_DATA& user, int32_t serial);
/// The first place where there are enough of an item; `reverse`: the last.
Held<_ITEM_DATA> GetItemData_ItemID(const _USER_DATA& user, int32_t itemID, int32_t needCount, bool reverse = false);
/// How many there are in all.
int64_t GetItemData_ItemCount(const _USER_DATA& user, int32_t itemID);
/// What may be used up of a kind: neither locked nor worn. Improved ones come last, and those that have risen least first.
std::vector<Held<_ITEM_DATA>> UsableItems(const _USER_DATA& user, int32_t itemID);
/// The first place where there are enough of these, and how many there are in all.
Held<_ITEM_DATA> FindUsable(const _USER_DATA& user, int32_t itemID, int32_t needCount);
int64_t CountUsable(const _USER_DATA& user, int32_t itemID);
std::vector<Held<_ITEM_DATA>> GetItemData_ItemTypes(const _USER_DATA& user, eITEMTYPE type, bool reverse = false);
/// The item itself if there are enough of it; if not, another of its kind.
Held<_ITEM_DATA> GetItemData(std::span<const Held<_ITEM_DATA>> items, int32_t serial, int32_t itemID, int32_t needCount,
                             bool reverse = false);

using ItemAction = std::function<void(const Held<_ITEM_DATA>&)>;
void GetItemData(const _USER_DATA& user, const ItemAction& action);
void GetItemData_ItemID(const _USER_DATA& user, int32_t itemID, const ItemAction& action, bool reverse = false);
/// Also those that have been used up. Without a condition, all.
void GetAllItemData(const _USER_DATA& user, const std::function<bool(const _ITEM_DATA&)>& condition,
                    const std::function<void(int32_t slot, const Held<_ITEM_DATA>&)>& action);

// ---- Changing the bag
/// Hears of a change before it is made.
using ItemChange = std::function<void(int32_t slot, const _ITEM_DATA& stored, const _ITEM_DATA& newItem)>;
/// Told of each change once it is made. The client sorts its bag then, and looks for news.
inline void (*onItemChange)() = nullptr;
/// Takes what the server says of items, known or new. One that is used up leaves the bag; one that finds no place in it
/// is dropped.
void UpdateItemData(_USER_DATA& user, const _ITEM_DATA& newItem, const ItemChange& action = {});
void UpdateItemData(_USER_DATA& user, std::span<const _ITEM_DATA> newItems, const ItemChange& action = {});
/// Takes a whole bag or storage. What was there already keeps its place.
void CopyItemData(ItemSlots& stored, const ItemSlots& newItems);
/// Empties the places of what is used up.
void ClearItemData(_USER_DATA& user);
void ClearItemData(_USER_DATA& user, int32_t serial);
/// Takes away so many of each.
void SubtractItemDatas(_USER_DATA& user, std::span<const int32_t> serials, std::span<const int32_t> counts);

// ---- Free places, among those that the player has opened
/// -1 when there is none before `last`.
int32_t EmptySlot(const ItemSlots& items, int32_t last);
int32_t EmptyInvenSlot(const _USER_DATA& user);
int32_t EmptyStorageSlot(const _USER_DATA& user);
int32_t EmptyInvenSlotCount(const _USER_DATA& user);
/// Whether so many more of an item need a place of their own. `overlapCount` is how many fit in one; -1: as usual.
bool IsNeedEmptySlot(const _USER_DATA& user, int32_t itemID, int32_t needCount, int32_t overlapCount = -1);

/// Whether so many more of an item fit into the bag: some may fill up what lies there, and the others lie in stacks.
bool HasRoomFor(const _USER_DATA& user, int32_t itemID, int32_t count);

/// The order of the bag: by id, level and count, the highest first. `x` comes before `y`.
bool CompareTo(const _ITEM_DATA& x, const _ITEM_DATA& y);
void Sort(ItemSlots& items);

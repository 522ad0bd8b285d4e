#pragma once

// The player's points, inventory and storage. For equipped items, see player/Presets.h.
//
// Records keep their identity: a window can hold an item while the inventory changes. The record is cleared when the item is
// gone.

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
/// Returns the amount of a currency, by its item type; 0 for unsupported types.
int32_t GetPointByItemType(const _USER_DATA& user, eITEMTYPE type);
void SetPointByItemType(_USER_DATA& user, eITEMTYPE type, int32_t value);
/// Adds `amount` to `point`. Clamps the sum to the range of int32_t.
void AddPoint(int32_t& point, int64_t amount);
/// Adds `points`, indexed by ePOINT, to the player's points. Returns false if all `points` are 0.
bool AddPoint(_USER_DATA& user, std::span<const int32_t> points);

/// Returns the table row of an item, or null.
const _TABLE_ITEM* rowOf(const _ITEM_DATA& item);

// ---- Finding items. Functions return null or -1 if there is no such item.
int32_t GetItemDataIndex(const ItemSlots& items, int32_t serial);
Held<_ITEM_DATA> GetItemData(const ItemSlots& items, int32_t serial);
/// Returns the item with this serial in the inventory, or null.
Held<_ITEM_DATA> GetItemData(const _USER_DATA& user, int32_t serial);
Held<_ITEM_DATA> GetStorageData(const _USER_DATA& user, int32_t serial);
/// Returns the first stack of this item with at least `needCount` pieces, or null; with `reverse`, the last.
Held<_ITEM_DATA> GetItemData_ItemID(const _USER_DATA& user, int32_t itemID, int32_t needCount, bool reverse = false);
/// Returns the number of pieces of this item in the inventory.
int64_t GetItemData_ItemCount(const _USER_DATA& user, int32_t itemID);
/// Returns the stacks of this item that can be consumed: neither locked nor equipped. Sorted from the least to the most
/// upgraded: by IsImproved(), enchantment and level.
std::vector<Held<_ITEM_DATA>> UsableItems(const _USER_DATA& user, int32_t itemID);
/// Returns the first stack of UsableItems() with at least `needCount` pieces, or null.
Held<_ITEM_DATA> FindUsable(const _USER_DATA& user, int32_t itemID, int32_t needCount);
/// Returns the number of pieces in all stacks of UsableItems().
int64_t CountUsable(const _USER_DATA& user, int32_t itemID);
std::vector<Held<_ITEM_DATA>> GetItemData_ItemTypes(const _USER_DATA& user, eITEMTYPE type, bool reverse = false);
/// Returns the stack with this serial or, failing that, another stack with this item id. Ignores stacks with fewer than
/// `needCount` pieces. Returns null if there is none, or if `serial` or `itemID` is 0.
Held<_ITEM_DATA> GetItemData(std::span<const Held<_ITEM_DATA>> items, int32_t serial, int32_t itemID, int32_t needCount,
                             bool reverse = false);

using ItemAction = std::function<void(const Held<_ITEM_DATA>&)>;
void GetItemData(const _USER_DATA& user, const ItemAction& action);
void GetItemData_ItemID(const _USER_DATA& user, int32_t itemID, const ItemAction& action, bool reverse = false);
/// Calls `action` for each item in the inventory that fulfils `condition`; without a condition, for all items.
void GetAllItemData(const _USER_DATA& user, const std::function<bool(const _ITEM_DATA&)>& condition,
                    const std::function<void(int32_t slot, const Held<_ITEM_DATA>&)>& action);

// ---- Changing the inventory
/// Callback that is called before an item changes.
using ItemChange = std::function<void(int32_t slot, const _ITEM_DATA& stored, const _ITEM_DATA& newItem)>;
/// Callback that UpdateItemData() calls after changing an item.
inline void (*onItemChange)() = nullptr;
/// Adds or updates an item from the server. Removes a consumed item from the inventory. Ignores a new item if the inventory is
/// full.
void UpdateItemData(_USER_DATA& user, const _ITEM_DATA& newItem, const ItemChange& action = {});
void UpdateItemData(_USER_DATA& user, std::span<const _ITEM_DATA> newItems, const ItemChange& action = {});
/// Replaces the contents of an inventory or storage with `newItems`. Items that it already contains keep their slots.
void CopyItemData(ItemSlots& stored, const ItemSlots& newItems);
/// Clears the slots of consumed items.
void ClearItemData(_USER_DATA& user);
/// Clears the slot of the item with this serial.
void ClearItemData(_USER_DATA& user, int32_t serial);
/// Subtracts `counts` from the items with these serials.
void SubtractItemDatas(_USER_DATA& user, std::span<const int32_t> serials, std::span<const int32_t> counts);

// ---- Free slots, among those that the player has unlocked
/// Returns the first free slot before `last`, or -1.
int32_t EmptySlot(const ItemSlots& items, int32_t last);
int32_t EmptyInvenSlot(const _USER_DATA& user);
int32_t EmptyStorageSlot(const _USER_DATA& user);
int32_t EmptyInvenSlotCount(const _USER_DATA& user);
/// Whether no existing stack of this item has room for `needCount` more pieces. `overlapCount` is the maximum stack size; -1
/// uses the value in the item table.
bool IsNeedEmptySlot(const _USER_DATA& user, int32_t itemID, int32_t needCount, int32_t overlapCount = -1);

/// Whether `count` more items fit into the inventory: all on one existing stack, or all into free slots.
bool HasRoomFor(const _USER_DATA& user, int32_t itemID, int32_t count);

/// Compares two items for sorting: by id, level and count, descending. Returns whether `x` comes before `y`.
bool CompareTo(const _ITEM_DATA& x, const _ITEM_DATA& y);
void Sort(ItemSlots& items);

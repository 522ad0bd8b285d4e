/*
 * Reads and changes the player's currencies, inventory and storage. Items stand in fixed slots,
 * where a serial of 0 marks a free one. Searches hand out the shared records themselves, not
 * copies, so a write through a result changes the inventory. UpdateItemData reports each change to
 * its callback and to `onItemChange`, whereas CopyItemData, ClearItemData and SubtractItemDatas
 * write without either.
 */
#include "player/UserItems.h"

#include "net/protocol/records/User.h"
#include "player/Items.h"
#include "player/Presets.h"
#include "tables/rows/ItemRows.h"
#include "tables/TableManager.h"

#include <tuple>

namespace
{
/// Returns a pointer to the amount of a currency, by its item type; null for unsupported types.
template <class User> auto* pointOf(User& user, eITEMTYPE type)
{
    // `User` may be const or not, so reading and writing share this mapping.
    switch (type) {
    case eITEMTYPE::ITEMTYPE_GOLD: return &user.nPoint[+ePOINT::GOLD];
    case eITEMTYPE::ITEMTYPE_RUBY: return &user.nPoint[+ePOINT::RUBY];
    case eITEMTYPE::ITEMTYPE_CASH: return &user.nPoint[+ePOINT::CASH];
    case eITEMTYPE::ITEMTYPE_ROULETTEPOINT2: return &user.nPoint[+ePOINT::ROULETTEPOINT2];
    case eITEMTYPE::ITEMTYPE_LUCKY_COIN: return &user.nPoint[+ePOINT::LUCKYCOIN];
    // The cast gives this branch the same type as the others, which the deduced return type
    // requires.
    default: return static_cast<decltype(&user.nPoint[0])>(nullptr);
    }
}

/// Calls `action` for each item that fulfils `is`; with `reverse`, from the last slot.
template <class Is> void forEach(const _USER_DATA& user, bool reverse, Is is, const ItemAction& action)
{
    const ItemSlots& items = user.ItemData;
    for (size_t i = 0; i < items.size(); ++i) {
        // In reverse, with 100 slots, the first step visits slot 99.
        const Held<_ITEM_DATA> item = items.held(reverse ? items.size() - 1 - i : i);
        if (is(*item)) action(item);
    }
}

/// Stores an item in a slot. If the slot contained another item, creates a new record, because a window may still hold the old
/// one.
void put(ItemSlots& items, int32_t slot, const _ITEM_DATA& item)
{
    if (items[slot].nSerial != item.nSerial) items.replace(slot, nullptr);
    items[slot] = item;
}

/// Returns the number of unlocked slots.
int32_t opened(const _USER_DATA& user, eBUYSLOT kind)
{
    // The clamp keeps loops over unlocked slots within the array, whatever count the record holds.
    return std::clamp(user.nBuySlot[+kind], 0, static_cast<int32_t>(ItemSlots::size()));
}
} // namespace

// ---- Points

int32_t GetPointByItemType(const _USER_DATA& user, eITEMTYPE type)
{
    const int32_t* point = pointOf(user, type);
    return point ? *point : 0;
}

void SetPointByItemType(_USER_DATA& user, eITEMTYPE type, int32_t value)
{
    if (int32_t* point = pointOf(user, type)) *point = value;
}

void AddPoint(int32_t& point, int64_t amount)
{
    constexpr std::numeric_limits<int32_t> range;
    // Added in 64 bits and then limited: 2,147,483,000 + 1,000 stops at 2,147,483,647 instead of
    // wrapping to a negative amount.
    point = static_cast<int32_t>(std::clamp<int64_t>(point + amount, range.min(), range.max()));
}

bool AddPoint(_USER_DATA& user, std::span<const int32_t> points)
{
    for (size_t i = 0; i < std::min(points.size(), user.nPoint.size()); ++i) AddPoint(user.nPoint[i], points[i]);
    // Experience also goes into a separate total, which is not limited by the clamp above.
    if (points.size() > +ePOINT::EXP) user.llExp += points[+ePOINT::EXP];
    // Tells whether the list contained any amount other than 0, not whether a balance really
    // changed.
    return std::ranges::any_of(points, [](int32_t point) { return point != 0; });
}

// ---- Finding items

int32_t GetItemDataIndex(const ItemSlots& items, int32_t serial)
{
    // Serials below 1 never match; otherwise a search for 0 would return a free slot as if it were
    // an item.
    for (size_t i = 0; i < items.size(); ++i)
        if (serial > 0 && items[i].nSerial == serial) return static_cast<int32_t>(i);
    return -1;
}

Held<_ITEM_DATA> GetItemData(const ItemSlots& items, int32_t serial)
{
    const int32_t slot = GetItemDataIndex(items, serial);
    return slot == -1 ? nullptr : items.held(slot);
}

Held<_ITEM_DATA> GetItemData(const _USER_DATA& user, int32_t serial) { return GetItemData(user.ItemData, serial); }

Held<_ITEM_DATA> GetStorageData(const _USER_DATA& user, int32_t serial)
{
    return GetItemData(user.StorageData, serial);
}

Held<_ITEM_DATA> GetItemData_ItemID(const _USER_DATA& user, int32_t itemID, int32_t needCount, bool reverse)
{
    Held<_ITEM_DATA> found;
    const auto isOne = [&](const _ITEM_DATA& item) {
        // `forEach` cannot stop early, so `!found` keeps the first match. `needCount` must be met
        // by a single stack, not by several together.
        return !found && item.nItemID == itemID && item.nCount >= needCount;
    };
    if (itemID > 0) forEach(user, reverse, isOne, [&](const Held<_ITEM_DATA>& item) { found = item; });
    return found;
}

int64_t GetItemData_ItemCount(const _USER_DATA& user, int32_t itemID)
{
    // Includes locked and worn items; CountUsable leaves them out.
    int64_t count = 0;
    for (const _ITEM_DATA& item : user.ItemData)
        if (item.nItemID == itemID) count += item.nCount;
    return count;
}

std::vector<Held<_ITEM_DATA>> UsableItems(const _USER_DATA& user, int32_t itemID)
{
    std::vector<Held<_ITEM_DATA>> items;
    if (itemID > 0)
        GetItemData_ItemID(user, itemID, [&](const Held<_ITEM_DATA>& item) {
            if (item->nLock != 1 && !IsWorn(user, item->nSerial)) items.push_back(item);
        });
    // Puts the least valuable items first, as false sorts before true: unimproved ones, then those
    // with low enchantment and level. FindUsable depends on this order to spare improved items.
    // The serial makes the order definite.
    std::ranges::sort(items, {}, [](const Held<_ITEM_DATA>& item) {
        return std::tuple(IsImproved(*item), item->nEnchant, item->nLevel, item->nSerial);
    });
    return items;
}

Held<_ITEM_DATA> FindUsable(const _USER_DATA& user, int32_t itemID, int32_t needCount)
{
    // One stack must hold the whole amount. With stacks of 3 and 4, a need of 5 returns null
    // although CountUsable returns 7.
    for (const Held<_ITEM_DATA>& item : UsableItems(user, itemID))
        if (item->nCount >= needCount) return item;
    return nullptr;
}

int64_t CountUsable(const _USER_DATA& user, int32_t itemID)
{
    int64_t count = 0;
    for (const Held<_ITEM_DATA>& item : UsableItems(user, itemID)) count += item->nCount;
    return count;
}

std::vector<Held<_ITEM_DATA>> GetItemData_ItemTypes(const _USER_DATA& user, eITEMTYPE type, bool reverse)
{
    std::vector<Held<_ITEM_DATA>> items;
    const auto isOne = [&](const _ITEM_DATA& item) {
        return item.nItemID > 0 && TableHelper::IsItemType(item.nItemID, type);
    };
    forEach(user, reverse, isOne, [&](const Held<_ITEM_DATA>& item) { items.push_back(item); });
    return items;
}

Held<_ITEM_DATA> GetItemData(std::span<const Held<_ITEM_DATA>> items, int32_t serial, int32_t itemID, int32_t needCount,
                             bool reverse)
{
    if (serial == 0 || itemID == 0) return nullptr;
    Held<_ITEM_DATA> other;
    for (const Held<_ITEM_DATA>& item : items) {
        // A stack that is too small is skipped even if its serial matches, so another stack of the
        // same item can take its place.
        if (item->nCount < needCount) continue;
        if (item->nSerial == serial) return item;
        // The exact serial wins wherever it stands. Failing that, the first item with the id is
        // returned, or the last with `reverse`.
        if (item->nItemID == itemID && (reverse || !other)) other = item;
    }
    return other;
}

void GetItemData(const _USER_DATA& user, const ItemAction& action)
{
    forEach(
        user, false, [](const _ITEM_DATA& item) { return IsValid(item); }, action);
}

void GetItemData_ItemID(const _USER_DATA& user, int32_t itemID, const ItemAction& action, bool reverse)
{
    forEach(
        user, reverse, [&](const _ITEM_DATA& item) { return item.nItemID == itemID; }, action);
}

void GetAllItemData(const _USER_DATA& user, const std::function<bool(const _ITEM_DATA&)>& condition,
                    const std::function<void(int32_t, const Held<_ITEM_DATA>&)>& action)
{
    for (size_t i = 0; i < user.ItemData.size(); ++i) {
        const Held<_ITEM_DATA> item = user.ItemData.held(i);
        // An empty `condition` accepts every item. The action also receives the slot number.
        if (item->nSerial > 0 && (!condition || condition(*item))) action(static_cast<int32_t>(i), item);
    }
}

// ---- Changing the inventory

void UpdateItemData(_USER_DATA& user, const _ITEM_DATA& newItem, const ItemChange& action)
{
    if (newItem.nSerial < 1) return;
    int32_t slot = GetItemDataIndex(user.ItemData, newItem.nSerial);
    // An item that is not in the inventory yet goes to the first free unlocked slot.
    if (slot == -1) slot = EmptyInvenSlot(user);
    // Gives up if the inventory is full, and skips unchanged items so that no callback runs for
    // them.
    if (slot == -1 || Equals2(user.ItemData[slot], newItem)) return;
    // Must run before `put`, while the slot still contains the old item for comparison.
    if (action) action(slot, user.ItemData[slot], newItem);
    put(user.ItemData, slot, newItem);
    CheckValid(user.ItemData[slot]);
    // Runs after the slot is up to date, and once per changed item when a whole list is updated.
    if (onItemChange) onItemChange();
}

void UpdateItemData(_USER_DATA& user, std::span<const _ITEM_DATA> newItems, const ItemChange& action)
{
    for (const _ITEM_DATA& item : newItems) UpdateItemData(user, item, action);
}

void CopyItemData(ItemSlots& stored, const ItemSlots& newItems)
{
    // First pass: items that still exist are updated in their slots, and the others are emptied.
    // This keeps the player's arrangement whatever order `newItems` has.
    for (_ITEM_DATA& item : stored) {
        const auto found = GetItemData(newItems, item.nSerial);
        item = found ? *found : _ITEM_DATA();
    }
    // Second pass: adds new items. It must come second, because the first pass frees the slots of
    // items that are gone.
    for (const _ITEM_DATA& item : newItems) {
        if (item.nSerial < 1 || GetItemData(stored, item.nSerial)) continue;
        // Searches all slots, not just the unlocked ones, unlike EmptyInvenSlot.
        const int32_t slot = EmptySlot(stored, static_cast<int32_t>(stored.size()));
        if (slot != -1) put(stored, slot, item);
    }
}

void ClearItemData(_USER_DATA& user)
{
    // Removes leftovers that lack a serial, an id or a count, so that their slots count as free
    // again.
    for (_ITEM_DATA& item : user.ItemData)
        if (item.nSerial == 0 || item.nItemID == 0 || item.nCount == 0) item = {};
}

void ClearItemData(_USER_DATA& user, int32_t serial)
{
    for (_ITEM_DATA& item : user.ItemData)
        if (item.nSerial == serial) item = {};
}

void SubtractItemDatas(_USER_DATA& user, std::span<const int32_t> serials, std::span<const int32_t> counts)
{
    // Serials and counts belong together by position; surplus entries of the longer list are
    // ignored.
    for (size_t i = 0; i < std::min(serials.size(), counts.size()); ++i) {
        const auto item = GetItemData(user, serials[i]);
        if (!item) continue;
        // `item` is the inventory's own record, so the subtraction takes effect there. A stack
        // that reaches 0 or less is cleared, which frees its slot.
        item->nCount -= counts[i];
        if (item->nCount < 1) *item = {};
    }
}

// ---- Free slots

int32_t EmptySlot(const ItemSlots& items, int32_t last)
{
    // `last` is exclusive and must not exceed the number of slots.
    for (int32_t i = 0; i < last; ++i)
        if (items[i].nSerial == 0) return i;
    return -1;
}

int32_t EmptyInvenSlot(const _USER_DATA& user)
{
    return EmptySlot(user.ItemData, opened(user, eBUYSLOT::BUYSLOT_INVENTORY));
}

int32_t EmptyStorageSlot(const _USER_DATA& user)
{
    return EmptySlot(user.StorageData, opened(user, eBUYSLOT::BUYSLOT_STORAGE));
}

int32_t EmptyInvenSlotCount(const _USER_DATA& user)
{
    const auto begin = user.ItemData.begin();
    // Free slots that are still locked do not count.
    return static_cast<int32_t>(std::count_if(begin, begin + opened(user, eBUYSLOT::BUYSLOT_INVENTORY),
                                              [](const _ITEM_DATA& item) { return item.nSerial == 0; }));
}

bool IsNeedEmptySlot(const _USER_DATA& user, int32_t itemID, int32_t needCount, int32_t overlapCount)
{
    // An `overlapCount` of -1 asks for the stack limit from the item table.
    const _TABLE_ITEM* row = overlapCount == -1 ? TableManager::instance()->mTableItem.Find(itemID) : nullptr;
    const int64_t limit = row ? row->dwMaxOverlapCount : overlapCount;
    return std::none_of(user.ItemData.begin(), user.ItemData.end(), [&](const _ITEM_DATA& item) {
        // The whole amount must fit on one existing stack. With a limit of 99, a stack of 95 takes
        // 4 more, but 5 need a new slot.
        return item.nItemID == itemID && limit >= int64_t(item.nCount) + needCount;
    });
}

bool HasRoomFor(const _USER_DATA& user, int32_t itemID, int32_t count)
{
    const _TABLE_ITEM* const row = TableManager::instance()->mTableItem.Find(itemID);
    // At least 1, because the limit is used as a divisor below; unknown items count as not
    // stackable.
    const int32_t most = row ? std::max(1, static_cast<int32_t>(row->dwMaxOverlapCount)) : 1;
    // Needs the amount divided by the stack size, rounded up. For 250 items in stacks of 100, 249
    // / 100 = 2, so more than 2 slots must be free. Room on existing stacks counts only if it
    // takes everything.
    return !IsNeedEmptySlot(user, itemID, count, most) || EmptyInvenSlotCount(user) > (count - 1) / most;
}

// ---- Sorting

bool CompareTo(const _ITEM_DATA& x, const _ITEM_DATA& y)
{
    // The swapped operands sort id, level and count in descending order but the serial in
    // ascending order. Free slots, with id 0, therefore move to the end.
    return std::tie(y.nItemID, y.nLevel, y.nCount, x.nSerial) < std::tie(x.nItemID, x.nLevel, x.nCount, y.nSerial);
}

void Sort(ItemSlots& items) { items.sort(CompareTo); }

const _TABLE_ITEM* rowOf(const _ITEM_DATA& item) { return TableManager::instance()->mTableItem.Find(item.nItemID); }

/*
 * Answers which items an upgrade takes and how many. Id and count lists pair by position, so an
 * item's place in one gives its count in the other. The helpers below do the searching, and the
 * quantity checks build on the count lookup.
 */
#include "tables/rows/UpgradeRows.h"

#include "tables/rows/GrowthRows.h"

namespace
{
/// Returns the entry of `counts` at the position of the item in `items`; 0 if the item is not there.
template <class T> int32_t countOf(const Entries<T>& items, const Entries<T>& counts, int32_t itemID)
{
    // The first match wins, so counts of a repeated item are not added up. Widening to 64 bits
    // keeps a negative itemID from equalling a large unsigned entry.
    for (size_t i = 0; i < items.size(); ++i)
        if (int64_t(items[i]) == itemID) return static_cast<int32_t>(counts[i]);
    return 0;
}

bool contains(const Entries<int32_t>& items, int32_t itemID, size_t startIndex = 0)
{
    // The bound is tested first because an iterator beyond the end is undefined behaviour.
    return startIndex < items.size() && std::find(items.begin() + startIndex, items.end(), itemID) != items.end();
}
} // namespace

int32_t _TABLE_ENCHANT::GetNeedQuantity(int32_t itemID) const { return countOf(dwitem_id, dwvalue, itemID); }

bool _TABLE_ENCHANT::IsSacrificeItem(int32_t itemID) const { return contains(dwitem_id, itemID); }

bool _TABLE_ENCHANT::IsSacrificeItem(int32_t itemID, int32_t quantity) const
{
    const int32_t needed = GetNeedQuantity(itemID);
    // A count of 0 fails for every quantity; if 5 are needed, 5 passes and 4 does not.
    return needed && quantity >= needed;
}

bool _TABLE_ENCHANT::IsDefenseItem(int32_t itemID, size_t startIndex) const
{
    return contains(dwdefense_item, itemID, startIndex);
}

int32_t _TABLE_EVOLUTION::GetItemCount(int32_t itemID) const { return countOf(dwitemID, value, itemID); }

void _TABLE_EVOLUTION::GetItem(const std::function<void(int32_t item, int32_t count)>& callback) const
{
    // Entries with id 0 are skipped, but a count of 0 is passed on.
    for (size_t i = 0; i < dwitemID.size(); ++i)
        if (dwitemID[i]) callback(static_cast<int32_t>(dwitemID[i]), static_cast<int32_t>(value[i]));
}

int32_t _TABLE_GIBO_ENCHANT::GetNeedQuantity(int32_t itemID) const { return countOf(dwItem_id, dwValue, itemID); }

bool _TABLE_GIBO_ENCHANT::IsSacrificeItem(int32_t itemID) const { return contains(dwItem_id, itemID); }

bool _TABLE_GIBO_ENCHANT::IsSacrificeItem(int32_t itemID, int32_t quantity) const
{
    const int32_t needed = GetNeedQuantity(itemID);
    return needed && quantity >= needed;
}

void _TABLE_GIBO_ENCHANT::GetSacrificeItem(const std::function<void(int32_t item, int32_t count)>& callback) const
{
    // Here a count of 0 also skips the entry.
    for (size_t i = 0; i < dwItem_id.size(); ++i)
        if (dwItem_id[i] && dwValue[i]) callback(dwItem_id[i], dwValue[i]);
}

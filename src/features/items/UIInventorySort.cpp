/*
 * Holds one sort order for all item grids and lets the player change it. Setting() gives a table
 * the compare function, which reads the order from the variables here each time it runs. The panel
 * keeps a choice in nType until OnSort() applies it, so closing without sorting changes nothing.
 */
#include "features/items/UIInventorySort.h"

#include "core/CoroutineAgent.h"
#include "engine/LayoutBuilder.h"
#include "engine/ui/Container.h"
#include "player/EquipSlots.h"
#include "player/Presets.h"
#include "player/UserItems.h"
#include "tables/rows/ItemRows.h"
#include "ui/IconSlot.h"

#include <unordered_map>

namespace
{
PART("UI/Parts/UIInventorySort.json", UIInventorySort)

enum Rule : int32_t { Grade, Power, Level, Enchant, ItemType, Lock };
// The value is also the index in toggleType, and OnSort() casts it back, so the enum and the
// toggles must keep the same order.
Rule rule = Grade;
bool descending = true;
Held<_USER_DATA> userData;                      // null: ignore what is equipped
std::unordered_map<int32_t, int32_t> wornRanks; // cache, by serial

/// Returns the item's PresetOrder(). Cached, because sorting compares each item many times.
int32_t wornRank(const _ITEM_DATA& item)
{
    // Needs userData, which compare() checks first. One lookup both finds a known rank and adds a
    // new entry.
    const auto [known, isNew] = wornRanks.try_emplace(item.nSerial);
    if (isNew) known->second = PresetOrder(*userData, item);
    return known->second;
}

/// Returns the sort key for the current rule: the main criterion, then the second one.
std::pair<int64_t, int64_t> keyOf(const IconSlot& slot)
{
    using enum eITEMTYPE;
    const _ITEM_DATA& item = *slot.itemData;
    const _TABLE_ITEM* const row = slot.tblItem;
    switch (rule) {
    case Grade: return {row->dwGrade, 0};
    case Power: return {slot.power, 0};
    case Level: return {item.nLevel, 0};
    case Enchant: return {item.nEnchant, 0};
    case Lock: return {item.nLock, 0};
    case ItemType: break;
    }
    // Groups wearable items of one type by equipment slot; the others share 0.
    return {+row->dwItemType, CanBeWorn(row->dwItemType) ? row->dwEquipSlot : 0};
}

int compare(const Ref<GameObject>& a, const Ref<GameObject>& b)
{
    const auto x = a->get<IconSlot>(), y = b->get<IconSlot>();
    if (!x || !y || !x->itemData || !y->itemData) return 0;
    // Unknown items come last, so that the order is consistent.
    if (!x->tblItem || !y->tblItem) return (x->tblItem ? 0 : 1) - (y->tblItem ? 0 : 1);
    const _ITEM_DATA &item = *x->itemData, &other = *y->itemData;
    // The higher rank comes first in either direction: ranks 3 and 0 give 0 - 3 = -3, which puts
    // `item` in front.
    if (userData)
        if (const int32_t worn = wornRank(other) - wornRank(item)) return worn;
    // With grades 5 and 3, descending gives -1 and ascending gives 1.
    if (const auto key = keyOf(*x), otherKey = keyOf(*y); key != otherKey)
        return (key > otherKey) == descending ? -1 : 1;
    // Among equal keys the stronger item comes first, even in ascending order.
    if (x->power != y->power) return x->power > y->power ? -1 : 1;
    return CompareTo(item, other) ? -1 : CompareTo(other, item) ? 1 : 0;
}
} // namespace

void UIInventorySort::Setting(const Ref<Container>& uiTable, const Held<_USER_DATA>& user)
{
    if (!uiTable) return;
    userData = user;
    // The ranks belong to the previous user data and may be outdated.
    wornRanks.clear();
    uiTable->sorting = Container::Sorting::Custom;
    uiTable->compare = compare;
}

void UIInventorySort::Opening()
{
    // Drops a choice that was made earlier but not applied.
    nType = rule;
    CoroutineAgent::OnNextFrameRoutine({this, [this] {
                                            toggleOrder[descending ? 0 : 1]->setValue(true);
                                            toggleType[rule]->setValue(true);
                                        }});
}

void UIInventorySort::OnType(int32_t type)
{
    // Ignores the toggle that is being switched off.
    if (const auto toggle = Toggle::current(); toggle && toggle->value()) nType = type;
}

void UIInventorySort::OnSort()
{
    descending = toggleOrder[0]->value();
    rule = static_cast<Rule>(nType);
    // Without user data, worn items get no priority in this sort.
    Setting(uiTable, nullptr);
    onExecute();
    OnClose();
}

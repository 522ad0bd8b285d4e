#pragma once

#include "engine/ui/Table.h"
#include "tables/rows/AbilityInfo.h"
#include "ui/NameValue.h"

#include <map>
#include <span>

struct _ITEM_DATA;
struct _TABLE_SET_ITEM_GROUP;

/// Table of abilities, such as those of an item. Each row shows an ability's base value, its bonus if it has one and, in a
/// comparison, the difference.
class AbilityRows : public Component
{
public:
    void Clear();
    /// Shows the abilities of `item`.
    void SetData(const _ITEM_DATA& item);
    /// Shows an ability with its base value and its bonus, `added`. Returns the row of the ability.
    Ref<NameValue> Add(int32_t ability, float base, float added = 0);
    /// Returns the row of an ability; null if there is none.
    Ref<NameValue> Find(int32_t ability) const;

    // ---- Differences
    void ClearVariation();
    /// Shows how the displayed abilities differ from `before`, except battle power.
    void SetVariation(const _ABILITY_INFO& before);
    /// Shows how `after` differs from the displayed abilities, except battle power.
    void SetVariationTo(const _ABILITY_INFO& after);
    void SetDifference(eABILITY ability, float difference);
    /// Compares the abilities of `item`, including battle power, with the displayed ones, and shows the changes. Skips
    /// abilities whose base value in `item` is 0, even if they are displayed. `isBefore`: whether `item` is the earlier state.
    void SetVariation(const _ITEM_DATA& item, bool isBefore);

    /// Shows the set bonuses for two, three, … equipped pieces, one in each of `rows`.
    static void ShowSetBonuses(const _TABLE_SET_ITEM_GROUP& set, std::span<const Ref<NameValue>> rows);

    Ref<Table> uiTableAbility;
    Ref<NameValue> powerValue;
    Template<NameValue> baseAbility;
    std::map<int32_t, Ref<NameValue>> dicNameValue; // by ability

    LAYOUT_FIELDS(uiTableAbility, powerValue, baseAbility)
};

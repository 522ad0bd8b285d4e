#pragma once

#include "engine/ui/Table.h"
#include "tables/rows/AbilityInfo.h"
#include "ui/NameValue.h"

#include <map>
#include <span>

struct _ITEM_DATA;
struct _TABLE_SET_ITEM_GROUP;

/// The abilities of an item, a line for each, with the battle power on top: what it has by itself, what was added, and
/// by how much it differs from another one.
///
///     abilities->SetData(*item);
///     abilities->SetVariation(worn->abilityInfo);          // … ▲+20, in green
///     abilities->SetDifference(eABILITY::BATTLE_POWER, 120);
class AbilityRows : public Component
{
public:
    void Clear();
    /// What an item has by additions only gets no line.
    void SetData(const _ITEM_DATA& item);
    /// The line of an ability, which is new unless it is there.
    Ref<NameValue> Add(int32_t ability, float base, float added = 0);
    /// None when there is no such line.
    Ref<NameValue> Find(int32_t ability) const;

    // ---- Differences
    void ClearVariation();
    /// From these abilities to those that are shown, but for the battle power: that depends on all that is worn.
    void SetVariation(const _ABILITY_INFO& before);
    /// The other way round.
    void SetVariationTo(const _ABILITY_INFO& after);
    void SetDifference(eABILITY ability, float difference);
    /// From what the item was before, or to what it would become, the battle power included.
    void SetVariation(const _ITEM_DATA& item, bool isBefore);

    /// What a set gives to who wears two, three, … of its pieces.
    static void ShowSetBonuses(const _TABLE_SET_ITEM_GROUP& set, std::span<const Ref<NameValue>> rows);

    Ref<Table> uiTableAbility;
    Ref<NameValue> powerValue;
    Template<NameValue> baseAbility;
    std::map<int32_t, Ref<NameValue>> dicNameValue; // by ability

    LAYOUT_FIELDS(uiTableAbility, powerValue, baseAbility)
};

/*
 * Shows an item's abilities as rows of name and value, and compares them with other items or
 * values. dicNameValue maps each ability to its row, and battle power uses the fixed row
 * powerValue instead of a copy of the template. SetData rebuilds the rows, after which the
 * variation methods mark differences on them, so SetData has to come first. ShowSetBonuses is
 * independent of this map and fills rows given by the caller.
 */
#include "features/items/AbilityRows.h"

#include "engine/LayoutBuilder.h"
#include "engine/Localization.h"
#include "net/protocol/records/Items.h"
#include "player/GameData.h"
#include "player/Items.h"
#include "tables/rows/ItemRows.h"
#include "tables/TableHelper.h"
#include "ui/UICommon.h"

namespace
{
PART("UI/Parts/AbilityRows.json", AbilityRows)

constexpr int32_t power = +eABILITY::BATTLE_POWER;
} // namespace

void AbilityRows::Clear()
{
    // powerValue belongs to the layout and is used again, so it is cleared and hidden below while
    // the copies are destroyed.
    for (const auto& [ability, row] : dicNameValue)
        if (row != powerValue && row) UICommon::HideDestroy(row->object());
    dicNameValue.clear();
    powerValue->Clear();
    UICommon::Show(powerValue, false);
}

void AbilityRows::SetData(const _ITEM_DATA& item)
{
    Clear();
    TableHelper::GetItemAbility(
        WithLastingStones(item, GameData::Inst()->GetServerDateTimeNow()),
        [this](int32_t ability, float base, float added) {
            // Battle power is shown even if hideAbility would hide it.
            if (base != 0 && (ability == power || !GameData::hideAbility(ability))) Add(ability, base, added);
        },
        [this](int32_t itemID, int32_t) {
            // This row is not entered in dicNameValue, but Clear resets powerValue in any case.
            powerValue->SetData("[ff0000]Item:" + std::to_string(itemID), "");
            UICommon::Show(powerValue, true);
        });
    uiTableAbility->reposition();
}

Ref<NameValue> AbilityRows::Add(int32_t ability, float base, float added)
{
    // The lookup creates an empty entry for a new ability, which the next line fills. A second
    // call for the same ability updates its row instead of adding another.
    Ref<NameValue>& row = dicNameValue[ability];
    if (!row) row = ability == power ? powerValue : baseAbility.copy(uiTableAbility->object());
    UICommon::Show(row, true);
    row->SetAbilityAdd(ability, base, added);
    return row;
}

Ref<NameValue> AbilityRows::Find(int32_t ability) const
{
    // Searches without operator[], which would insert an empty row.
    const auto found = dicNameValue.find(ability);
    return found == dicNameValue.end() ? nullptr : found->second;
}

void AbilityRows::ClearVariation()
{
    for (const auto& [ability, row] : dicNameValue) row->ClearVariation();
}

void AbilityRows::SetVariation(const _ABILITY_INFO& before)
{
    // Battle power is left out here and in SetVariationTo. The last argument tells whether the
    // given value is the one before or after the change.
    for (const auto& [ability, row] : dicNameValue)
        if (ability != power) row->SetVariation(ability, before.value.at(ability), true);
}

void AbilityRows::SetVariationTo(const _ABILITY_INFO& after)
{
    for (const auto& [ability, row] : dicNameValue)
        if (ability != power) row->SetVariation(ability, after.value.at(ability), false);
}

void AbilityRows::SetDifference(eABILITY ability, float difference)
{
    // Does nothing for an ability without a row.
    if (const auto row = Find(+ability)) row->SetDifference(+ability, difference);
}

void AbilityRows::SetVariation(const _ITEM_DATA& item, bool isBefore)
{
    const _ITEM_DATA lasting = WithLastingStones(item, GameData::Inst()->GetServerDateTimeNow());
    TableHelper::GetItemAbility(lasting, [&](int32_t ability, float base, float added) {
        if (base == 0 || (ability != power && GameData::hideAbility(ability))) return;
        // An ability that only the compared item has gets a new row with base 0, so that its gain
        // or loss is visible.
        const auto known = Find(ability);
        (known ? known : Add(ability, 0))->SetVariation(ability, base + added, isBefore);
    });
    uiTableAbility->reposition();
}

void AbilityRows::ShowSetBonuses(const _TABLE_SET_ITEM_GROUP& set, std::span<const Ref<NameValue>> rows)
{
    for (size_t i = 0; i < rows.size(); ++i) {
        // Row 0 is the bonus for two pieces. With dwMaxSet 5, rows 0 to 3 are shown and later ones
        // hidden.
        const bool isThere = i + 2 <= set.dwMaxSet;
        rows[i]->Clear();
        UICommon::Show(rows[i], isThere);
        if (!isThere) continue;
        std::vector<std::pair<std::string, std::string>> abilities; // of this set bonus, in one row
        int32_t before = -1;
        TableHelper::GetItemPropertAbility(set.dwSetID[i], [&](int32_t ability, float value, float) {
            const std::string text = GameData::GetAbilityValue(ability, value);
            // Merges the maximum only if it comes directly after the minimum, whose entry is then
            // the last one in abilities.
            const bool isRange =
                ability == +eABILITY::PHYSICAL_OFFENCE_MAX && before == +eABILITY::PHYSICAL_OFFENCE_MIN;
            before = ability;
            if (isRange) {
                auto& [name, least] = abilities.back();
                name = Localization::text("Attack");
                // 10 and 15 become "10~15", while equal values stay a single number.
                if (least != text) least += "~" + text;
            } else if (ability != power) {
                abilities.emplace_back(GameData::GetAbilityName(ability), text);
            }
        });
        // A single ability keeps name and value apart. Several are joined into the name, as in
        // "Attack 10~15, Defence 5", and none leaves the row visible but empty.
        if (abilities.size() == 1) rows[i]->SetData(abilities[0].first, abilities[0].second);
        if (abilities.size() < 2) continue;
        std::string all;
        for (const auto& [name, value] : abilities) all += (all.empty() ? "" : ", ") + name + ' ' + value;
        rows[i]->SetData(all, "");
    }
}

/*
 * Raises abilities by shares of one another and by percentages, and separately sums the bonuses of
 * worn equipment sets. CalculatePercent() runs the conversion first, so its percentages also apply
 * to the converted amounts. The set functions share the list of sets: clear it, add every worn
 * piece, then query. A query only reads the list and can be repeated.
 */
#include "player/AbilitySum.h"

#include "tables/rows/ItemRows.h"
#include "tables/rows/UpgradeRows.h"
#include "tables/TableManager.h"

// Rates are stored in ten-thousandths: 250 becomes 0.025.
constexpr float tenThousandth = 0.0001f;

void AbilitySum::ConvertAbilities(_ABILITY_INFO& abilityCharater)
{
    using enum eABILITY;
    const auto of = [&](eABILITY ability) -> float& { return abilityCharater.value[+ability]; };
    const auto rate = [&](eABILITY ability) { return of(ability) * tenThousandth; };

    // All three sums are taken before any ability is written. Otherwise, added health would feed
    // into offence, and the result would depend on the order.
    const float addDefence = of(PHYSICAL_OFFENCE_MIN) * rate(INCREASE_DEFENCE_CHANGE_OFFENCE) +
                             of(HEALTH_POINT) * rate(INCREASE_DEFENCE_CHANGE_MP);
    const float addHP = of(PHYSICAL_OFFENCE_MIN) * rate(INCREASE_HP_CHANGE_OFFENCE) +
                        of(PHYSICAL_DEFENCE) * rate(INCREASE_HP_CHANGE_DEFNECE);
    const float addOffence = of(PHYSICAL_DEFENCE) * rate(INCREASE_OFFENCE_CHANGE_DEFENCE) +
                             of(HEALTH_POINT) * rate(INCREASE_OFFENCE_CHANGE_DEFENCE) + of(INCREASE_PHYSICAL_OFFENCE) +
                             of(PHYSICAL_OFFENCE_MIN) * rate(INCREASE_PHYSICAL_OFFENCE_PERCENT) +
                             of(HEALTH_POINT) * rate(INCREASE_OFFENCE_CHANGE_HP);
    of(HEALTH_POINT) += addHP;
    // The same amount goes to both ends, so the gap between minimum and maximum offence stays.
    of(PHYSICAL_OFFENCE_MIN) += addOffence;
    of(PHYSICAL_OFFENCE_MAX) += addOffence;
    of(PHYSICAL_DEFENCE) += addDefence;
}

void AbilitySum::CalculatePercent(_ABILITY_INFO& abilityCharater) const
{
    ConvertAbilities(abilityCharater);
    // The first eight abilities have their percentages in the next eight.
    constexpr size_t raised = +eABILITY::HEALTH_POINT_PERCENT;
    for (size_t i = 0; i < raised; ++i) {
        float& ability = abilityCharater.value[i];
        // The two raises compound. With 1000, a playereffect of 0.1 and a percentage of 2000, the
        // ability goes to 1100, then to 1320.
        ability += ability * playereffect;
        ability += ability * (abilityCharater.value[i + raised] / 10000);
    }
}

// ---- Sets

void AbilitySum::SetItem_Clear() { sets_.clear(); }

void AbilitySum::SetItem_Add(uint32_t setId, int32_t enchant)
{
    if (setId == 0) return;
    auto set = std::ranges::find(sets_, setId, &WornSet::id);
    // A new set starts with this piece's enchantment, as a start of 0 would keep the minimum at 0
    // or below. Its piece count starts at 0 because the next line counts the piece.
    if (set == sets_.end()) set = sets_.insert(set, WornSet{.id = setId, .lowestEnchant = enchant});
    ++set->pieces;
    set->lowestEnchant = std::min(set->lowestEnchant, enchant);
}

float AbilitySum::SetItem_GetPower() const
{
    int32_t set, value;
    return SetItem_GetAbility(set, value).value[_ABILITY_INFO::battlePower];
}

_ABILITY_INFO AbilitySum::SetItem_GetAbility(int32_t& addSetId, int32_t& addEnchnatValue) const
{
    const auto tables = TableManager::instance();
    addSetId = -1;
    addEnchnatValue = 0;
    _ABILITY_INFO sum;
    for (const WornSet& set : sets_) {
        const _TABLE_SET_ITEM_GROUP* row = tables->mTableSetItemGroup.Find(set.id);
        if (!row) continue;
        // The first piece gives nothing, and each further one adds a bonus: three pieces get
        // entries 0 and 1.
        for (uint32_t i = 0; i + 1 < set.pieces; ++i)
            if (const auto* bonus = tables->mTablePropertyAbility.Find(row->dwSetID[i])) sum.Add(bonus->info);
        // The enchantment bonus needs the full set, and its weakest piece decides the value. A
        // later set that qualifies replaces the result of an earlier one.
        if (row->dwMaxEnchant == 0 || set.pieces != row->dwMaxSet) continue;
        addSetId = static_cast<int32_t>(set.id);
        addEnchnatValue = row->GetValueOfEnchant(set.lowestEnchant);
    }
    return sum;
}

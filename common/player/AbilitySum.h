#pragma once

#include "tables/rows/AbilityInfo.h"

#include <cstdint>
#include <vector>

/// Ability calculator: sums the bonuses of equipment sets, and applies abilities that raise other abilities.
class AbilitySum
{
public:
    float playereffect = 0; // bonus from all characters of the account

    /// Adds shares of some abilities to others, for example of health to offence. Then applies the percentage bonuses.
    void CalculatePercent(_ABILITY_INFO& abilityCharater) const;
    /// Adds shares of some abilities to others, for example of health to offence.
    static void ConvertAbilities(_ABILITY_INFO& abilityCharater);

    // ---- Set bonuses: add all equipped pieces first, then get the bonuses
    void SetItem_Clear();
    void SetItem_Add(uint32_t setId, int32_t enchant);
    /// Returns the battle power of all set bonuses.
    float SetItem_GetPower() const;
    /// Returns the sum of all set bonuses. Some sets, when complete, also raise the abilities of their pieces. `addSetId` is
    /// set to the id of such a set or -1, and `addEnchnatValue` to the increase in ten-thousandths.
    _ABILITY_INFO SetItem_GetAbility(int32_t& addSetId, int32_t& addEnchnatValue) const;

private:
    struct WornSet
    {
        uint32_t id = 0;
        uint32_t pieces = 0;
        int32_t lowestEnchant = 0;
    };

    std::vector<WornSet> sets_; // sets added so far
};

#pragma once

#include "tables/rows/AbilityInfo.h"

#include <cstdint>
#include <vector>

/// Two steps in calculating a character's abilities: the bonuses of equipment sets, and the abilities that raise others, which
/// are applied to the sum of all sources.
class AbilitySum
{
public:
    float playereffect = 0; // bonus from the player's other characters

    /// Applies the conversions from one ability to another, and then the percentages.
    void CalculatePercent(_ABILITY_INFO& abilityCharater) const;
    /// Applies only the conversions from one ability to another.
    static void ConvertAbilities(_ABILITY_INFO& abilityCharater);

    // ---- Set bonuses: add all equipped pieces first, then get the bonuses
    void SetItem_Clear();
    void SetItem_Add(uint32_t setId, int32_t enchant);
    /// Returns the battle power of all set bonuses.
    float SetItem_GetPower() const;
    /// Returns the sum of all set bonuses. A complete set can also raise the abilities of its pieces. In this case, `addSetId`
    /// becomes the id of the set, otherwise -1, and `addEnchnatValue` the increase in ten-thousandths.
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

#pragma once

#include "tables/rows/AbilityInfo.h"

#include <cstdint>
#include <vector>

/// What the abilities of a character come to, once those of all sources are added up: some raise others, and so do sets of
/// equipment.
class AbilitySum
{
public:
    float playereffect = 0; // the bonus for the player's other characters

    /// Turns the rates among the abilities into abilities.
    void CalculatePercent(_ABILITY_INFO& abilityCharater) const;
    /// Only those by which one ability raises another.
    static void ConvertAbilities(_ABILITY_INFO& abilityCharater);

    // ---- Sets: the pieces are named one by one, then the bonuses are asked for
    void SetItem_Clear();
    void SetItem_Add(uint32_t setId, int32_t enchant);
    /// The battle power of the bonuses.
    float SetItem_GetPower() const;
    /// The bonuses. A complete set can raise the abilities of its pieces, too: `addSetId` tells which, or is -1, and
    /// `addEnchnatValue` by how many ten-thousandths.
    _ABILITY_INFO SetItem_GetAbility(int32_t& addSetId, int32_t& addEnchnatValue) const;

private:
    struct WornSet
    {
        uint32_t id = 0;
        uint32_t pieces = 0;
        int32_t lowestEnchant = 0;
    };

    std::vector<WornSet> sets_; // named so far
};

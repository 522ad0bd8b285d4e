#pragma once

#include "engine/Ref.h"
#include "tables/rows/GrowthRows.h"

#include <span>

class NameValue;

/// Abilities of a star or a constellation at its current and at the next level.
struct StarAbilities
{
    const _ABILITY_INFO* now = nullptr;  // null at level 0
    const _ABILITY_INFO* next = nullptr; // null at the highest level

    StarAbilities() = default;
    StarAbilities(std::span<const _TABLE_STAR::LevelData> levels, int32_t level);

    /// Fills `nameValues` with the abilities, one for each row. Omits battle power.
    void Show(std::span<const Ref<NameValue>> nameValues) const;
};

#pragma once

#include "engine/Ref.h"
#include "tables/rows/GrowthRows.h"

#include <span>

class NameValue;

/// What a star or a constellation does for the player at a level, and at the next one.
struct StarAbilities
{
    const _ABILITY_INFO* now = nullptr;  // none at level 0
    const _ABILITY_INFO* next = nullptr; // none at the highest level

    StarAbilities() = default;
    StarAbilities(std::span<const _TABLE_STAR::LevelData> levels, int32_t level);

    /// One in each row, without the battle power. Rows that are left over are emptied.
    void Show(std::span<const Ref<NameValue>> nameValues) const;
};

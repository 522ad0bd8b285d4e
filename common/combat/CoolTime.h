#pragma once

#include "net/protocol/Enums.h"

#include <array>
#include <cmath>

/// Returns the cooldown of a skill in seconds: `coolTime`, reduced by the character's abilities.
inline int32_t CoolTimeFor(int32_t coolTime, const std::array<float, +eABILITY::TOTAL_ABILITY>& abilities)
{
    const float part = 1 - abilities[+eABILITY::COOLTIME_REDUCE] * 0.0001f;
    return static_cast<int32_t>(std::nearbyint(part * static_cast<float>(coolTime)));
}

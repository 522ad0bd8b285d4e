#pragma once

#include "net/protocol/Enums.h"

#include <array>
#include <cmath>

/// In seconds, of a skill that takes so many by itself, for whom has these abilities.
inline int32_t CoolTimeFor(int32_t coolTime, const std::array<float, +eABILITY::TOTAL_ABILITY>& abilities)
{
    const float part = 1 - abilities[+eABILITY::COOLTIME_REDUCE] * 0.0001f;
    return static_cast<int32_t>(std::nearbyint(part * static_cast<float>(coolTime)));
}

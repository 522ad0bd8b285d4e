/*
 * Arithmetic on whole sets of ability values, entry by entry and in place.
 */
#include "tables/rows/AbilityInfo.h"

#include <cmath>

void _ABILITY_INFO::Add(const _ABILITY_INFO& target)
{
    for (size_t i = 0; i < count; ++i) value[i] += target.value[i];
}

void _ABILITY_INFO::Subtract(const _ABILITY_INFO& target)
{
    for (size_t i = 0; i < count; ++i) value[i] -= target.value[i];
}

void _ABILITY_INFO::Multiply(float fValue)
{
    for (float& each : value) each *= fValue;
    // Only the battle power is rounded here; the other values keep their fractions until Round is
    // called. For example, 3 * 1.5 = 4.5 becomes 5.
    value[battlePower] = std::trunc(value[battlePower] + 0.5f); // windows round or truncate it differently
}

void _ABILITY_INFO::Round()
{
    for (float& each : value) each = std::trunc(each + 0.5f);
}

void _ABILITY_INFO::GetAbility(const std::function<void(int32_t ability, float value)>& action) const
{
    for (size_t i = 0; i < count; ++i)
        if (i == battlePower || value[i] != 0) action(static_cast<int32_t>(i), value[i]);
}

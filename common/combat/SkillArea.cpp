/*
 * Measures the depth in a circular sector as the smaller of the distances to its rim and to its
 * nearer straight side.
 */
#include "combat/SkillArea.h"

#include "tables/rows/SkillRows.h"

float DepthInArea(const _TABLE_SKILL& skill, const Vec3& front, const Vec3& way)
{
    constexpr float quarter = 1.5707963f;
    const float far = way.length(), toRim = static_cast<float>(skill.dwRangeValue1_1) - far;
    if (skill.dwRangeType > 2) return toRim; // a full circle
    // Rounding can push the cosine slightly past 1, where acos() returns NaN.
    const float aside = std::acos(within(dot(front.normalized(), way.normalized()), -1, 1)),
                inside = quarter / 2 * static_cast<float>(skill.dwRangeType) - aside; // angle to its side
    // More than a quarter turn past the side, the nearest point of the sector is its tip.
    return std::min(toRim, inside < -quarter ? -far : far * std::sin(inside));
}

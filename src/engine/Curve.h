#pragma once

#include "engine/Math.h"

#include <vector>

// What changes in the course of something: a particle's life, a tween, an effect. Moments go from 0 to 1.

/// Of values at equal distances.
template <class T> T during(const std::vector<T>& values, float moment, T without)
{
    if (values.empty()) return without;
    const float place = within(moment, 0, 1) * static_cast<float>(values.size() - 1);
    const size_t before = static_cast<size_t>(place), after = std::min(before + 1, values.size() - 1);
    return lerp(values[before], values[after], place - static_cast<float>(before));
}

/// Of points from moment to value, with straight lines between them.
inline float onCurve(const std::vector<Vec2>& curve, float moment)
{
    if (curve.empty()) return 0;
    const auto after = std::ranges::find_if(curve, [&](Vec2 point) { return point.x >= moment; });
    if (after == curve.end()) return curve.back().y;
    if (after == curve.begin()) return after->y;
    const Vec2 from = *std::prev(after);
    return lerp(from.y, after->y, (moment - from.x) / (after->x - from.x));
}

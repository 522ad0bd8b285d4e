#pragma once

#include "engine/Math.h"

#include <vector>

// Interpolation over the course of a particle's life, a tween or an effect. `moment` goes from 0 to 1.

/// Interpolates linearly between `values`, which are evenly spaced from moment 0 to moment 1. Returns `without` if `values` is
/// empty.
template <class T> T during(const std::vector<T>& values, float moment, T without)
{
    if (values.empty()) return without;
    const float place = within(moment, 0, 1) * static_cast<float>(values.size() - 1);
    const size_t before = static_cast<size_t>(place), after = std::min(before + 1, values.size() - 1);
    return lerp(values[before], values[after], place - static_cast<float>(before));
}

/// Evaluates a piecewise linear curve of points (moment, value).
inline float onCurve(const std::vector<Vec2>& curve, float moment)
{
    if (curve.empty()) return 0;
    const auto after = std::ranges::find_if(curve, [&](Vec2 point) { return point.x >= moment; });
    if (after == curve.end()) return curve.back().y;
    if (after == curve.begin()) return after->y;
    const Vec2 from = *std::prev(after);
    return lerp(from.y, after->y, (moment - from.x) / (after->x - from.x));
}

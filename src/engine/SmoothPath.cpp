/*
 * Evaluates the cubic piece between points i and i + 1, shaped by one neighbour on either side.
 */
#include "engine/SmoothPath.h"

Vec3 onPath(const std::vector<Vec3>& points, float at)
{
    // The last point belongs to the piece before it: with four points, 3 gives i = 2 and t = 1.
    const auto last = static_cast<int>(points.size()) - 1,
               i = std::clamp(static_cast<int>(at), 0, std::max(last - 1, 0));
    // Past either end, the end point is repeated.
    const auto point = [&](int index) { return points[static_cast<size_t>(std::clamp(index, 0, last))]; };
    const float t = at - static_cast<float>(i), t2 = t * t, t3 = t2 * t;
    return (point(i) * 2 + (point(i + 1) - point(i - 1)) * t +
            (point(i - 1) * 2 - point(i) * 5 + point(i + 1) * 4 - point(i + 2)) * t2 +
            (point(i) * 3 - point(i - 1) - point(i + 1) * 3 + point(i + 2)) * t3) *
           0.5f;
}

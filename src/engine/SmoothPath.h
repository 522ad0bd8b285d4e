#pragma once

#include "engine/Math.h"

#include <vector>

/// Returns a point on a Catmull-Rom spline through `points`. `at`: 0 for the first point, 1 for the second, and so on. `points`
/// must not be empty.
Vec3 onPath(const std::vector<Vec3>& points, float at);

#pragma once

#include "engine/Math.h"

#include <vector>

/// Returns a point on a smooth curve through all points: 0 is the first, 1 the second. `points` must not be empty.
Vec3 onPath(const std::vector<Vec3>& points, float at);

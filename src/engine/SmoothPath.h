#pragma once

#include "engine/Math.h"

#include <vector>

/// On a smooth curve through all points: at 0 it is the first one, at 1 the second. There is one at least.
Vec3 onPath(const std::vector<Vec3>& points, float at);

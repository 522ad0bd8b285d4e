#pragma once

#include "engine/Math.h"

struct _TABLE_SKILL;

/// How deep in the area of a skill somebody stands, in metres; less than nothing outside of it. `way` leads to him from who
/// uses it and looks to the `front`.
float DepthInArea(const _TABLE_SKILL& skill, const Vec3& front, const Vec3& way);

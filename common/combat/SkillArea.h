#pragma once

#include "engine/Math.h"

struct _TABLE_SKILL;

/// Returns how deep a target is in the area of a skill, in metres; negative outside. Ignores the area's inner range,
/// dwRangeValue1_2. `way` leads from the attacker to the target, `front` is the attacker's direction.
float DepthInArea(const _TABLE_SKILL& skill, const Vec3& front, const Vec3& way);

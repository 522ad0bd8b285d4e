/*
 * Rescales the tweens of a mark so that they end at the skill's range in world units.
 */
#include "world/AttackMark.h"

#include "engine/GameObject.h"
#include "engine/ui/TweenScale.h"
#include "tables/rows/SkillRows.h"

void FitToRange(const GameObject& mark, const _TABLE_SKILL& skill)
{
    const float size = static_cast<float>(skill.dwRangeValue1_1) / mark.parent()->worldScale().z;
    if (size <= 0) return;
    for (const auto& scale : mark.getAllBelow<TweenScale>(true)) {
        if (!scale->from || !scale->to) continue;
        // Range 6 under a parent scale of 2 gives size 3. A tween from 0.5 to 1.5 then runs from 1
        // to 3.
        const float factor = size / scale->to->z;
        scale->from = *scale->from * factor;
        scale->to = *scale->to * factor;
    }
}

#pragma once

#include "engine/Layout.h"
#include "engine/ui/Sprite.h"

/// Grade of a dungeon run: D, C, B, A, S, SR.
class UIDungeonGrade : public Component
{
public:
    Ref<Sprite> spriteGrade;

    /// Shows a grade, from 0 (D) to 5 (SR). If the grade changes, restarts the animation of the surrounding window, if it has
    /// one.
    void SetGrade(int32_t grade);

    LAYOUT_FIELDS(spriteGrade)

protected:
    void enabled() override { this->grade = -1; }

private:
    int32_t grade = -1; // displayed grade; -1: none
};
LAYOUT_COMPILED_ONCE(UIDungeonGrade)

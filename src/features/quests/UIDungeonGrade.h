#pragma once

#include "engine/Layout.h"
#include "engine/ui/Sprite.h"

/// How well a dungeon goes, or went: D, C, B, A, S, SR.
class UIDungeonGrade : public Component
{
public:
    Ref<Sprite> spriteGrade;

    /// From 0 on. A new one plays the tweens around it.
    void SetGrade(int32_t grade);

    LAYOUT_FIELDS(spriteGrade)

protected:
    void enabled() override { this->grade = -1; }

private:
    int32_t grade = -1; // that shows; -1: none
};
LAYOUT_COMPILED_ONCE(UIDungeonGrade)

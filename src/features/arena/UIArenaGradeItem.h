#pragma once

#include "engine/ui/Sprite.h"
#include "ui/NameValue.h"

struct _TABLE_ARENA_GRADE;

/// A grade of the single arena, and what it adds to the abilities.
class UIArenaGradeItem : public Component
{
public:
    Ref<Sprite> spriteGrade;
    Ref<Label> labelGrade;
    std::array<Ref<NameValue>, 4> abilityInfo;
    Ref<GameObject> goTween; // marks the player's own one
    int32_t grade = 0;

    void SetData(const _TABLE_ARENA_GRADE& tblGrade);

    LAYOUT_FIELDS(spriteGrade, labelGrade, abilityInfo, goTween)

protected:
    void enabled() override;
};

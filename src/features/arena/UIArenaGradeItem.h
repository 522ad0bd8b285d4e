#pragma once

#include "engine/ui/Sprite.h"
#include "ui/NameValue.h"

struct _TABLE_ARENA_GRADE;

/// List item of a grade in the single arena, with up to four of its ability bonuses.
class UIArenaGradeItem : public Component
{
public:
    Ref<Sprite> spriteGrade;
    Ref<Label> labelGrade;
    std::array<Ref<NameValue>, 4> abilityInfo;
    Ref<GameObject> goTween; // marks the player's grade
    int32_t grade = 0;

    void SetData(const _TABLE_ARENA_GRADE& tblGrade);

    LAYOUT_FIELDS(spriteGrade, labelGrade, abilityInfo, goTween)

protected:
    void enabled() override;
};

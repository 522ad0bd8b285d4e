#pragma once

#include "ui/IconSlot.h"
#include "ui/NameValue.h"

struct _TABLE_AchieveGrade;

/// List item of an achievement grade, with its abilities and daily rewards.
class AchievementGradeItem : public Component
{
public:
    int32_t grade = 0;
    void SetData(const _TABLE_AchieveGrade& tbl);

    Ref<Sprite> spriteSelect; // shown for the player's grade
    Ref<Sprite> spriteGrade;
    Ref<Label> labelGrade;
    Ref<Label> labelName;
    std::array<Ref<NameValue>, 3> abilityInfo;
    std::array<Ref<IconSlot>, 2> slotReward;
    Color colorNormal, colorSelect; // of `labelGrade`

    LAYOUT_FIELDS(spriteSelect, spriteGrade, labelGrade, labelName, abilityInfo, slotReward, colorNormal, colorSelect)

protected:
    void enabled() override { MarkOwn(); }

private:
    void ShowAbilities(int32_t id);
    void MarkOwn(); // if the player has this grade
};

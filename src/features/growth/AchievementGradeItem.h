#pragma once

#include "ui/IconSlot.h"
#include "ui/NameValue.h"

struct _TABLE_AchieveGrade;

/// A grade in the list of all: what it does for the player, and what it brings each day.
class AchievementGradeItem : public Component
{
public:
    int32_t grade = 0;
    void SetData(const _TABLE_AchieveGrade& tbl);

    Ref<Sprite> spriteSelect; // the player has it
    Ref<Sprite> spriteGrade;
    Ref<Label> labelGrade;
    Ref<Label> labelName;
    std::array<Ref<NameValue>, 3> abilityInfo;
    std::array<Ref<IconSlot>, 2> slotReward;
    Color colorNormal, colorSelect; // of the text with the grade

    LAYOUT_FIELDS(spriteSelect, spriteGrade, labelGrade, labelName, abilityInfo, slotReward, colorNormal, colorSelect)

protected:
    void enabled() override { MarkOwn(); }

private:
    void ShowAbilities(int32_t id);
    void MarkOwn(); // if the player has this grade
};

#pragma once

#include "engine/ui/Button.h"
#include "engine/ui/ProgressBar.h"
#include "net/protocol/Enums.h"
#include "ui/IconSlot.h"

class FilterComponent;
struct _ACHIEVE_DATA;
struct _TABLE_Achieve;

/// List item of an achievement: goal, progress and rewards.
class AchievementItem : public Component
{
public:
    const _TABLE_Achieve* tblAchieve = nullptr;
    eACHIEVESTATE state{};
    /// Achievement that this list item shows after the next refresh of the list. 0: no change.
    int32_t lateUpdateID = 0;
    int32_t AchieveID() const;
    int32_t AchieveGroup() const;

    /// Shows the texts and rewards of achievement `achieveID`. Does nothing for an unknown id.
    void SetData(int32_t achieveID);
    /// Updates state and progress from the player's record.
    void UpdateData();
    void UpdateData(const _ACHIEVE_DATA& data);
    /// Shows the item if the achievement has this type and is released, and hides it otherwise.
    void CheckActive(int32_t type);
    /// Sort order: negative if `a` comes first. Achievements with a reward to claim come first.
    static int Compare(const AchievementItem& a, const AchievementItem& b);

    void OnReward();

    std::array<Ref<IconSlot>, 2> slotReward;
    Ref<Label> labelName;
    Ref<Label> labelComment;
    Ref<ProgressBar> slider;
    Ref<Label> labelCount;
    Ref<Button> buttonReward;
    Ref<Sprite> spriteComplete; // completed, without a successor
    Ref<FilterComponent> filterComponent;

    LAYOUT_FIELDS(slotReward, labelName, labelComment, slider, labelCount, buttonReward, spriteComplete)
    LAYOUT_HANDLERS(On(buttonReward, OnReward))

protected:
    void started() override;
};

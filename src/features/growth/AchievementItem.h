#pragma once

#include "engine/ui/Button.h"
#include "engine/ui/ProgressBar.h"
#include "net/protocol/Enums.h"
#include "ui/IconSlot.h"

class FilterComponent;
struct _ACHIEVE_DATA;
struct _TABLE_Achieve;

/// An achievement in the list: what it asks for, how far the player is, and what he gets.
class AchievementItem : public Component
{
public:
    const _TABLE_Achieve* tblAchieve = nullptr;
    eACHIEVESTATE state{};
    /// It shows this achievement from the next refresh of the whole list on; 0: the same as now.
    int32_t lateUpdateID = 0;
    int32_t AchieveID() const;
    int32_t AchieveGroup() const;

    /// Shows another achievement. An unknown one changes nothing.
    void SetData(int32_t achieveID);
    /// What the player's record has of it.
    void UpdateData();
    void UpdateData(const _ACHIEVE_DATA& data);
    /// Shows only in the list of its type.
    void CheckActive(int32_t type);
    /// Below 0 when the first comes before the second: those with a reward to take, then those that go on.
    static int Compare(const AchievementItem& a, const AchievementItem& b);

    void OnReward();

    std::array<Ref<IconSlot>, 2> slotReward;
    Ref<Label> labelName;
    Ref<Label> labelComment;
    Ref<ProgressBar> slider;
    Ref<Label> labelCount;
    Ref<Button> buttonReward;
    Ref<Sprite> spriteComplete; // it is done, and no other follows
    Ref<FilterComponent> filterComponent;

    LAYOUT_FIELDS(slotReward, labelName, labelComment, slider, labelCount, buttonReward, spriteComplete)
    LAYOUT_HANDLERS(On(buttonReward, OnReward))

protected:
    void started() override;
};

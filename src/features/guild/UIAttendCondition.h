/*
 * Keeps the counts and reward amounts of the last reply beside the labels that show them, so that
 * the confirmation can repeat them.
 */
#pragma once

#include "engine/ui/Button.h"
#include "engine/ui/Label.h"
#include "ui/UIInternalBase.h"

/// Attendance tab: today's count, and the reward for yesterday's count.
class UIAttendCondition : public UIInternalBase
{
public:
    Ref<Label> labelCurrentCount, labelNextCount, labelYesterdayCount;
    Ref<Label> labelReward01, labelReward02; // merit, guild coins
    Ref<Button> btnReceive;
    int32_t todayCount = 0, yesterdayCount = 0;
    // Computed from yesterdayCount by SetReward(). Both are 0 if there is nothing to collect.
    int32_t rewardPoint = 0, rewardGold = 0;

    void OnOpen() override;

    LAYOUT_FIELDS(labelCurrentCount, labelNextCount, labelYesterdayCount, labelReward01, labelReward02, btnReceive)
    LAYOUT_HANDLERS(On(btnReceive, onReceive))

protected:
    void created() override;

private:
    void CheckAttendMunpa();
    void SetNextCount();
    void SetReward();
    void onReceive();
};

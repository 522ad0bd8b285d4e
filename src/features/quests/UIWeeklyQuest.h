#pragma once

#include "engine/ui/ProgressBar.h"
#include "engine/ui/Sprite.h"
#include "features/quests/UIQuestDetails.h"
#include "features/quests/UIQuestRewardItem.h"

/// Tab of the weekly quest, with the rewards for a number of weekly quests.
class UIWeeklyQuest : public UIQuestDetails
{
public:
    void SetData();
    void rewardset();

    Ref<GameObject> goQuest; // details of the quest
    Ref<Label> labelNoHave;  // visible without a quest
    Ref<Label> labelStart;
    Ref<Sprite> sprCompleteIcon;
    Ref<GameObject> widgetReward; // parent of the rewards
    Template<UIQuestRewardItem> rewarditem;
    Ref<ProgressBar> sliderReward; // the rewards are placed along it

    void OnStart();
    void OnComplete();
    void OnReward();

    LAYOUT_FIELDS(goQuest, labelNoHave, labelStart, sprCompleteIcon, widgetReward, rewarditem, sliderReward)
    LAYOUT_HANDLERS(On(btnStart, OnStart), On(btnComplete, OnComplete), On(btnReward, OnReward))

protected:
    void Opening() override;

private:
    void FuncChangeUI();
    void GoThere();
};
LAYOUT_COMPILED_ONCE(UIWeeklyQuest)

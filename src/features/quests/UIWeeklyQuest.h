#pragma once

#include "engine/ui/ProgressBar.h"
#include "engine/ui/Sprite.h"
#include "features/quests/UIQuestDetails.h"
#include "features/quests/UIQuestRewardItem.h"

/// The quest of the week, and the gifts for so many of them.
class UIWeeklyQuest : public UIQuestDetails
{
public:
    void SetData();
    /// The gifts.
    void rewardset();

    Ref<GameObject> goQuest; // all that is said of the quest
    Ref<Label> labelNoHave;  // there is none
    Ref<Label> labelStart;
    Ref<Sprite> sprCompleteIcon;
    Ref<GameObject> widgetReward; // has the gifts
    Template<UIQuestRewardItem> rewarditem;
    Ref<ProgressBar> sliderReward; // they stand on it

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

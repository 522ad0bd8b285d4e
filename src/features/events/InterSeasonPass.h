#pragma once

#include "features/events/UISeasonQuest.h"
#include "features/events/UISeasonReward.h"
#include "ui/NGUIBehaviour.h"
#include "ui/UITitlebar.h"

/// Season pass window: the rewards of its steps, and the quests that give season points.
class InterSeasonPass : public NGUIBehaviour
{
public:
    Ref<UITitlebar> uiTitlebar;
    std::array<Ref<Toggle>, 2> tabs;
    Ref<UISeasonReward> uiSeasonReward;
    Ref<UISeasonQuest> uiSeasonQuest;
    Ref<GameObject> rewardNew, questNew, dailyNew, weeklyNew; // badges for rewards to claim

    void OnOpen() override;
    void UpdateLanguage() override;
    /// Updates the displayed points, rewards and quests.
    void UpdateData();
    void SetNew(bool reward, bool daily, bool weekly);

    LAYOUT_FIELDS(uiTitlebar, tabs, uiSeasonReward, uiSeasonQuest, rewardNew, questNew, dailyNew, weeklyNew)
};

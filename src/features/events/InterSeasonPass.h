#pragma once

#include "features/events/UISeasonQuest.h"
#include "features/events/UISeasonReward.h"
#include "ui/NGUIBehaviour.h"
#include "ui/UITitlebar.h"

/// The season pass: the rewards of its steps, and the quests that lead there.
class InterSeasonPass : public NGUIBehaviour
{
public:
    Ref<UITitlebar> uiTitlebar;
    std::array<Ref<Toggle>, 2> tabs;
    Ref<UISeasonReward> uiSeasonReward;
    Ref<UISeasonQuest> uiSeasonQuest;
    Ref<GameObject> rewardNew, questNew, dailyNew, weeklyNew; // there is something to take

    void OnOpen() override;
    void UpdateLanguage() override;
    /// Points, rewards or quests are other ones now.
    void UpdateData();
    void SetNew(bool reward, bool daily, bool weekly);

    LAYOUT_FIELDS(uiTitlebar, tabs, uiSeasonReward, uiSeasonQuest, rewardNew, questNew, dailyNew, weeklyNew)
};

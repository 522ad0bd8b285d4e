#pragma once

#include "features/growth/UIAchievement.h"
#include "features/growth/UIAchievementGrade.h"
#include "features/growth/UIAchievementGradeList.h"
#include "ui/NGUIBehaviour.h"
#include "ui/UITitlebar.h"

struct _PACKET_RESPONSE_ACHIEVE_REWARD;

/// Achievements window: the list of achievements, and the player's achievement grade.
class InterAchievement : public NGUIBehaviour
{
public:
    Ref<UITitlebar> uiTitlebar;
    Ref<UIAchievement> uiAchievement;
    Ref<UIAchievementGrade> uiAchievementGrade;
    Ref<Button> buttonRewardAll;
    Ref<UIAchievementGradeList> uiAchievementGradeList; // overlay with all grades

    void OnOpen() override;
    void OnClose(bool bBack) override;
    void Repaint() override;
    void CheckNewContent(bool update) override;
    /// Refreshes the displayed achievement grade and, with `updateList`, the list of achievements.
    void UpdateData(bool updateList);
    /// Refreshes the list item of the achievement.
    void UpdateData(const _ACHIEVE_DATA& achieve);
    /// Claims the reward of an achievement, unless its request is still pending.
    void RequestReward(int32_t achieveID);

    /// Calls `callback` for each reward that can be claimed, with the type and the id of the achievement. For the daily reward,
    /// these are 100 and 1.
    static void CheckBadgeTab(const Callback<void(int32_t tabIndex, uint32_t data)>& callback);
    /// Reports whether there is a reward to claim.
    static void CheckBadgePath(Callback<void(bool)> actionResult);

    void OnClickRewardAll();

    LAYOUT_FIELDS(uiTitlebar, uiAchievement, uiAchievementGrade, buttonRewardAll, uiAchievementGradeList)
    LAYOUT_HANDLERS(On(buttonRewardAll, OnClickRewardAll))

protected:
    void started() override;

private:
    int32_t ReturnRequestReward(const Held<_PACKET_RESPONSE_ACHIEVE_REWARD>& reply);
    void TakeNext(const _PACKET_RESPONSE_ACHIEVE_REWARD& reply);

    std::vector<int32_t> numRequest; // achievements with a pending reward request
    bool requestAll = false;         // claims all rewards, including those of follow-up achievements
    bool wasRefused = false;         // a request was rejected, and the player has seen the reason
};

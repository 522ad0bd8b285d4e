#pragma once

#include "features/growth/UIAchievement.h"
#include "features/growth/UIAchievementGrade.h"
#include "features/growth/UIAchievementGradeList.h"
#include "ui/NGUIBehaviour.h"
#include "ui/UITitlebar.h"

struct _PACKET_RESPONSE_ACHIEVE_REWARD;

/// The achievements.
class InterAchievement : public NGUIBehaviour
{
public:
    Ref<UITitlebar> uiTitlebar;
    Ref<UIAchievement> uiAchievement;
    Ref<UIAchievementGrade> uiAchievementGrade;
    Ref<Button> buttonRewardAll;
    Ref<UIAchievementGradeList> uiAchievementGradeList; // over the others, when he wants to see it

    void OnOpen() override;
    void OnClose(bool bBack) override;
    void Repaint() override;
    void CheckNewContent(bool update) override;
    /// Shows the player's points, and with `updateList` his achievements.
    void UpdateData(bool updateList);
    /// One of them has changed.
    void UpdateData(const _ACHIEVE_DATA& achieve);
    /// Takes the reward of an achievement, unless it is on its way already.
    void RequestReward(int32_t achieveID);

    /// Hears of each reward that the player can take: the type and the id of its achievement; 100 and 1 for the gift of
    /// the day.
    static void CheckBadgeTab(const Callback<void(int32_t tabIndex, uint32_t data)>& callback);
    /// Whether there is one.
    static void CheckBadgePath(Callback<void(bool)> actionResult);

    void OnClickRewardAll();

    LAYOUT_FIELDS(uiTitlebar, uiAchievement, uiAchievementGrade, buttonRewardAll, uiAchievementGradeList)
    LAYOUT_HANDLERS(On(buttonRewardAll, OnClickRewardAll))

protected:
    void started() override;

private:
    int32_t ReturnRequestReward(const Held<_PACKET_RESPONSE_ACHIEVE_REWARD>& reply);
    void TakeNext(const _PACKET_RESPONSE_ACHIEVE_REWARD& reply);

    std::vector<int32_t> numRequest; // the achievements whose rewards are on their way
    bool requestAll = false;         // he takes them all, also those of the steps that follow
    bool wasRefused = false;         // one of them, and he has read why
};

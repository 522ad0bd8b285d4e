#pragma once

#include "engine/DateTime.h"
#include "engine/ui/Button.h"
#include "engine/ui/Sprite.h"
#include "ui/TweenSlider.h"
#include "ui/UIInternalBase.h"

/// Panel of the player's achievement grade: progress to the next grade, and the daily reward.
class UIAchievementGrade : public UIInternalBase
{
public:
    void UpdateData();
    /// Whether the daily reward can be claimed now or within a second.
    static bool EnableDailyReward();

    void OnReward(); // claims the daily reward

    Ref<Sprite> spriteGrade;
    Ref<Label> labelGrade;
    Ref<TweenSlider> tweenExp;
    Ref<Label> labelExp;
    Ref<Label> labelRemainTime; // until the next daily reward
    Ref<Button> button;

    LAYOUT_FIELDS(spriteGrade, labelGrade, tweenExp, labelExp, labelRemainTime, button)
    LAYOUT_HANDLERS(On(button, OnReward))

protected:
    void created() override;
    void Opening() override;
    void updated() override;

private:
    void SetData();
    void OnFinishSlider();
    void ShowGrade();
    void ShowProgress();
    /// Formats the time until the next reward. False, and `remaining` is unchanged, if the reward can be claimed.
    bool TryExpireTime(std::string& remaining) const;

    std::vector<int32_t> stepsExp; // 0, then the points required for each grade
    DateTime expireTime;           // time of the next daily reward
    int32_t curGrade = 0, curPoint = 0;
    bool setData = false;
};

#pragma once

#include "engine/DateTime.h"
#include "engine/ui/Button.h"
#include "engine/ui/Sprite.h"
#include "ui/TweenSlider.h"
#include "ui/UIInternalBase.h"

/// The grade that the player has reached by his achievements, how far the next one is, and the gift that it brings each
/// day.
class UIAchievementGrade : public UIInternalBase
{
public:
    void UpdateData();
    /// There is a gift to take.
    static bool EnableDailyReward();

    void OnReward(); // takes it

    Ref<Sprite> spriteGrade;
    Ref<Label> labelGrade;
    Ref<TweenSlider> tweenExp;
    Ref<Label> labelExp;
    Ref<Label> labelRemainTime; // until the next gift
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
    /// False, and no text, when it is over.
    bool TryExpireTime(std::string& remaining) const;

    std::vector<int32_t> stepsExp; // where each grade begins, and 0
    DateTime expireTime;           // of the wait for the next gift
    int32_t curGrade = 0, curPoint = 0;
    bool setData = false;
};

#pragma once

#include "device/DeviceStatus.h"
#include "engine/ui/Button.h"
#include "engine/ui/Label.h"
#include "engine/ui/ProgressBar.h"
#include "engine/ui/Sprite.h"
#include "ui/NGUIBehaviour.h"
#include "ui/TweenSliderBig.h"

struct _TABLE_LEVELGIFT;

/// The player's state, the experience along the lower edge, and the buttons that belong to them.
class InterMainStatus : public NGUIBehaviour
{
public:
    // ---- The character
    Ref<Sprite> uiSpriteFace;
    Ref<ProgressBar> uiSliderHP, uiSliderMP;
    Ref<Label> uiLabelHP, uiLabelMP, uiLabelLevel, uiLabelPower;
    Ref<GameObject> goCaution; // few points are left

    // ---- Experience
    Ref<TweenSliderBig> tweenExpSlider;
    Ref<Label> uiLabelExp;
    Ref<Label> uiLabelExpAcquire; // what was gained last; its tweens let it fade

    // ---- The phone
    Ref<Label> timeLabel;
    Ref<Sprite> batteryFillSprite;
    Ref<GameObject> batteryStates, lteSprite, wifiSprite;

    // ---- Buttons
    Ref<GameObject> goLockSkillList;
    Ref<Button> buttonAttackMode;
    Ref<Sprite> spriteAttackMode;
    Ref<GameObject> spriteAttackDisable; // nobody chooses it here
    Ref<Button> buttonSeasonPass;
    Ref<GameObject> newSeasonPass;
    Ref<GameObject> goLevelupBox;
    Ref<Sprite> uiSpriteBox;
    Ref<GameObject> goBonusEvent;
    Ref<Button> screenshotBtn;

    void UpdateData();
    void UpdateAttackMode();
    void CheckNewContent(bool update) override;
    void UpdateLanguage() override;
    void SeasonPassNewCheck(bool active) { newSeasonPass->setActive(active); }
    void UpdateBattery(DeviceStatus::Battery status, float level);

    /// The player is about to have this experience in all.
    static void UpdateExpAcquire(int64_t newExp);
    /// Shows how much more or less than now that is.
    void UpdateExp(int64_t newExp);
    /// Where the levels end, after a 0 for the beginning.
    inline static std::vector<uint64_t> listStepsExp;
    static int32_t GetLevel(uint64_t cur);
    /// How much of the level is done, from 0 to 1.
    static float GetLevelRate(int64_t exp);

    // ---- Gifts for reaching levels
    void LevelGift();
    /// The next one after that of this level, or none.
    static const _TABLE_LEVELGIFT* LevelGiftToReceive(int32_t level);
    /// Of the last one that the player has taken; at first 1.
    static int32_t GetLevelGiftCurrentLevel();
    /// Of the next one.
    enum GiftState : int32_t { Unknown = -1, NoMore, Ready, TooEarly };
    static GiftState showLevelGiftReward(int32_t level);

    void OnButtonSkillList();
    void OnButtonRank();
    void OnButtonAttackMode();
    void OnSeasonPass();
    void OnClickLevelGift();
    void OnButtonBonusEvent();
    void OnToggleButton();
    void OnScreenShot();

    LAYOUT_FIELDS(uiSpriteFace, uiSliderHP, uiSliderMP, uiLabelHP, uiLabelMP, uiLabelLevel, uiLabelPower, goCaution,
                  tweenExpSlider, uiLabelExp, uiLabelExpAcquire, timeLabel, batteryFillSprite, batteryStates, lteSprite,
                  wifiSprite, goLockSkillList, buttonAttackMode, spriteAttackMode, spriteAttackDisable,
                  buttonSeasonPass, newSeasonPass, goLevelupBox, uiSpriteBox, goBonusEvent, screenshotBtn)
    LAYOUT_HANDLERS(OnButtonSkillList, OnButtonRank, On(buttonAttackMode, OnButtonAttackMode),
                    On(buttonSeasonPass, OnSeasonPass), OnClickLevelGift, OnButtonBonusEvent,
                    On(screenshotBtn, OnScreenShot))

protected:
    void created() override;
    void started() override;
    void enabled() override;
    void afterUpdated() override;

private:
    void UpdateDevice();
    void ShowPoints(int32_t points, int32_t most, int32_t& shown, int32_t& shownMost, const Ref<Label>& label,
                    const Ref<ProgressBar>& bar);
    void OnFinishSlider();
    void ReceiveLevelGift(const _TABLE_LEVELGIFT& gift);

    // What shows, so that a text is made only when it changes.
    int32_t CurLevel = 0, MaxHP = 0, CurHP = 0, MaxMP = 0, CurMP = 0, CurPower = 0, CurClass = 0;
    int64_t CurExp = 0;
    double lastUpdate = 0;
    int64_t lastSeconds = -1;
};

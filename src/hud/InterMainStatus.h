#pragma once

#include "device/DeviceStatus.h"
#include "engine/ui/Button.h"
#include "engine/ui/Label.h"
#include "engine/ui/ProgressBar.h"
#include "engine/ui/Sprite.h"
#include "ui/NGUIBehaviour.h"
#include "ui/TweenSliderBig.h"

struct _TABLE_LEVELGIFT;

/// Status display of the HUD: the character's health bar, mana bar and experience bar, and the state of the device. Also has
/// several buttons.
class InterMainStatus : public NGUIBehaviour
{
public:
    // ---- Character
    Ref<Sprite> uiSpriteFace;
    Ref<ProgressBar> uiSliderHP, uiSliderMP;
    Ref<Label> uiLabelHP, uiLabelMP, uiLabelLevel, uiLabelPower;
    Ref<GameObject> goCaution; // low health or mana

    // ---- Experience
    Ref<TweenSliderBig> tweenExpSlider;
    Ref<Label> uiLabelExp;
    Ref<Label> uiLabelExpAcquire; // last gain; fades out

    // ---- Device status
    Ref<Label> timeLabel;
    Ref<Sprite> batteryFillSprite;
    Ref<GameObject> batteryStates, lteSprite, wifiSprite;

    // ---- Buttons
    Ref<GameObject> goLockSkillList;
    Ref<Button> buttonAttackMode;
    Ref<Sprite> spriteAttackMode;
    Ref<GameObject> spriteAttackDisable; // the mode cannot be changed in this zone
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

    /// Shows how much experience the player gains or loses, and records a loss for InterRevive. `newExp`: new total experience.
    /// Call it before changing the player's record.
    static void UpdateExpAcquire(int64_t newExp);
    /// Shows the difference between `newExp` and the current experience.
    void UpdateExp(int64_t newExp);
    /// Total experience at which each level ends, indexed by level. Element 0 is 0.
    inline static std::vector<uint64_t> listStepsExp;
    static int32_t GetLevel(uint64_t cur);
    /// Returns the progress within the level, from 0 to 1.
    static float GetLevelRate(int64_t exp);

    // ---- Level gifts
    void LevelGift();
    /// Returns the table row of the next level-up gift after `level`. Null if there is none, or if `level` itself has no row.
    static const _TABLE_LEVELGIFT* LevelGiftToReceive(int32_t level);
    /// Returns the level of the last gift that the player has taken; initially 1.
    static int32_t GetLevelGiftCurrentLevel();
    /// State of the next gift for a level-up.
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

    // Displayed values, so that texts are only created after a change.
    int32_t CurLevel = 0, MaxHP = 0, CurHP = 0, MaxMP = 0, CurMP = 0, CurPower = 0, CurClass = 0;
    int64_t CurExp = 0;
    double lastUpdate = 0;
    int64_t lastSeconds = -1;
};

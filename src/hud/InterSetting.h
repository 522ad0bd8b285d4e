#pragma once

#include "core/UserSetting.h"
#include "engine/ui/Button.h"
#include "engine/ui/Input.h"
#include "engine/ui/Label.h"
#include "engine/ui/Slider.h"
#include "engine/ui/Table.h"
#include "engine/ui/Toggle.h"
#include "ui/Keys.h"
#include "ui/NameValue.h"
#include "ui/NGUIBehaviour.h"

enum class AuthType;

/// The settings, and the ways back: to the characters, and to the sign-in. What the player changes counts at once, and is
/// saved when the window closes.
class InterSetting : public NGUIBehaviour
{
public:
    template <size_t n> using Toggles = std::array<Ref<Toggle>, n>; // one of them is on

    // ---- A control for each field of UserSetting that the game reads
    Toggles<4> toggleResolution, toggleQuality, toggleShadow;
    Toggles<3> toggleFx, toggleCostumeFx;
    Toggles<2> toggleShake;
    Toggles<7> togglePlayerFilter;
    Ref<Slider> sliderPlayerRange;
    Ref<Toggle> toggleTouchMove;
    Ref<Label> labelChannel;
    Ref<Toggle> toggleAllowFriend, toggleAllowMunpa, toggleAllowHero;
    Ref<Slider> sliderMainVolume, sliderBgmVolume, sliderVoiceVolume, sliderEffectVolume;
    Toggles<2> toggleKeepScreenOn;
    Ref<Slider> sliderAutoAttackRange;
    Ref<Toggle> toggleAutoAttackReturn;
    Ref<Slider> sliderAutoPotionHPValue, sliderAutoPotionMPValue;
    Toggles<2> toggleAutoPotionHPType, toggleAutoPotionMPType;
    Ref<Toggle> toggleEvadeMonster, toggleAutoSummon;
    Ref<Label> labelAutoAttackRange;
    std::array<Ref<Label>, 7> labelPercent; // beside the other sliders, in their order

    // ---- The account
    Ref<Button> btnSelectWnd, btnExit; // the ways back
    Ref<Input> inputCoupon;
    Ref<Button> btnQA; // takes the coupon
    Ref<Table> uiTableLanguage;
    Template<Toggle> baseLanguage;
    Opt<Button> btnGoogle, btnFacebook, btnApple;     // the layout has those that there are
    Opt<GameObject> objGoogle, objFacebook, objApple; // the account is linked with it
    Ref<Button> btnInquire;
    Ref<Label> labelPlayerId, labelVersion;

    // ---- The keys
    Ref<Table> uiTableKeys;
    Template<NameValue> baseKey;
    Ref<Button> btnUsualKeys;

    void OnOpen() override;
    void OnClose(bool bBack) override;
    /// Shows what is set.
    void UpdateData();
    void SocialUpdate();
    void UpdateLanguage() override;
    /// By its name, "English". Nothing happens when there is no such language.
    static void ChangeLanguage(const std::string& languageName);

    void OnClickChannel();
    void OnClickSelectWnd();
    void OnClickExit();
    void OnClickGoogle();
    void OnClickFacebook();
    void OnClickApple();
    void OnClickCoupon();
    void OnClickInquire();
    void OnClickUsualKeys();
    /// The next one is for that, and does nothing else.
    bool AsksForKey() const { return asksFor_.has_value(); }
    void OnClickTab01();
    void OnClickTab02();
    void OnClickTab03();
    void OnClickTab04();
    void OnClickTab05();

    LAYOUT_FIELDS(toggleResolution, toggleQuality, toggleShadow, toggleFx, toggleCostumeFx, toggleShake,
                  togglePlayerFilter, sliderPlayerRange, toggleTouchMove, labelChannel, toggleAllowFriend,
                  toggleAllowMunpa, toggleAllowHero, sliderMainVolume, sliderBgmVolume, sliderVoiceVolume,
                  sliderEffectVolume, toggleKeepScreenOn, sliderAutoAttackRange, toggleAutoAttackReturn,
                  sliderAutoPotionHPValue, sliderAutoPotionMPValue, toggleAutoPotionHPType, toggleAutoPotionMPType,
                  toggleEvadeMonster, toggleAutoSummon, labelAutoAttackRange, labelPercent, btnSelectWnd, btnExit,
                  inputCoupon, btnQA, uiTableLanguage, baseLanguage, btnGoogle, btnFacebook, btnApple, objGoogle,
                  objFacebook, objApple, btnInquire, labelPlayerId, labelVersion, uiTableKeys, baseKey, btnUsualKeys)
    LAYOUT_HANDLERS(Tabs(OnClickTab01, OnClickTab02, OnClickTab03, OnClickTab04, OnClickTab05), OnClickChannel,
                    On(btnSelectWnd, OnClickSelectWnd), On(btnExit, OnClickExit), On(btnGoogle, OnClickGoogle),
                    On(btnFacebook, OnClickFacebook), On(btnApple, OnClickApple), On(btnQA, OnClickCoupon),
                    On(btnInquire, OnClickInquire), On(btnUsualKeys, OnClickUsualKeys))

protected:
    void created() override;
    void updated() override;
    void quitting() override;

private:
    using Apply = void (UserSetting::*)() const; // brings a change into the running game
    template <size_t n> void Tie(const Toggles<n>& group, int32_t UserSetting::*field, Apply apply = nullptr);
    void Tie(const Ref<Toggle>& toggle, bool UserSetting::*field);
    /// From 0 to `most`, which the label says with its unit.
    void Tie(const Ref<Slider>& slider, int32_t UserSetting::*field, const Ref<Label>& label, Apply apply = nullptr,
             int32_t most = 100, const char* unit = "%");
    void ShowLanguages();
    void ShowKeys();
    void AskForKey(std::optional<KeyFor> use);
    void ShowChannel();
    static void Link(AuthType type);

    std::optional<KeyFor> asksFor_; // the next key will be for this
    std::vector<Action> show_;      // for each option: its control shows what is set
};

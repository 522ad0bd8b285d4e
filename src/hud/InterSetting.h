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

/// Settings window, with logout and character selection.
class InterSetting : public NGUIBehaviour
{
public:
    template <size_t n> using Toggles = std::array<Ref<Toggle>, n>; // radio group

    // ---- A control for each field of UserSetting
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

    // ---- Account
    Ref<Button> btnSelectWnd, btnExit; // character selection, logout
    Ref<Input> inputCoupon;
    Ref<Button> btnQA; // redeems the coupon
    Ref<Table> uiTableLanguage;
    Template<Toggle> baseLanguage;
    Opt<Button> btnGoogle, btnFacebook, btnApple;     // absent if the service does not exist
    Opt<GameObject> objGoogle, objFacebook, objApple; // the account is linked
    Ref<Button> btnInquire;
    Ref<Label> labelPlayerId, labelVersion;

    // ---- Key bindings
    Ref<Table> uiTableKeys;
    Template<NameValue> baseKey;
    Ref<Button> btnUsualKeys;

    void OnOpen() override;
    void OnClose(bool bBack) override;
    /// Updates the controls for the fields of UserSetting, and shows which accounts are linked.
    void UpdateData();
    void SocialUpdate();
    void UpdateLanguage() override;
    /// Changes the language by its name, such as "English". Ignores unknown names.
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
    /// Whether the window waits for the player to press a key for a key binding.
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
    using Apply = void (UserSetting::*)() const; // applies a change to the running game
    template <size_t n> void Tie(const Toggles<n>& group, int32_t UserSetting::*field, Apply apply = nullptr);
    void Tie(const Ref<Toggle>& toggle, bool UserSetting::*field);
    /// Connects a slider to a setting with the maximum `most`. `label` shows the value with `unit`.
    void Tie(const Ref<Slider>& slider, int32_t UserSetting::*field, const Ref<Label>& label, Apply apply = nullptr,
             int32_t most = 100, const char* unit = "%");
    void ShowLanguages();
    void ShowKeys();
    void AskForKey(std::optional<KeyFor> use);
    void ShowChannel();
    static void Link(AuthType type);

    std::optional<KeyFor> asksFor_; // function that waits for its key binding
    std::vector<Action> show_;      // update each control from the settings
};

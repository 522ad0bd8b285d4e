#pragma once

#include "engine/ui/Button.h"
#include "engine/ui/Input.h"
#include "frontend/ViewSelectJob.h"
#include "ui/UIStarSprite.h"

class Animator;
class CameraClips;
class SelectBuildChar;

/// Panel for character creation: choice of faction, class, gender and name.
class ViewCreateChar : public Component
{
public:
    Ref<GameObject> goSelectFaction; // first page
    Ref<ViewSelectJob> viewSelectJob;
    Ref<Input> inputnick;
    Opt<Button> btn_ok, btn_cancel;
    Opt<Label> labelTitle, labelDescription;
    Opt<UIStarSprite> spriteAbility;
    std::vector<std::string> enterSounds; // voices of each class, male and female
    Ref<CharacterSelect> scene;

    // ---- The player's choice
    eCLASS _SelectClass = eCLASS::CLASS_1;
    eGENDER _SelectGender = eGENDER::GENDER_MALE;
    eFACTION _SelectFaction = eFACTION::FACTION_ORDER;

    bool sendRequest = false;   // a creation request is pending
    bool selectFaction = false; // only the faction has changed: the next figure appears without its intro animation

    void Clear();
    /// Shows the figure for the current choice.
    void UpdateInfo();
    /// Starts the intro animation of a figure. Skips it if `animator` is null or `selectFaction` is true.
    void IntroActionStart(const Ref<Animator>& animator);

    void OnClickFactionOrder() { ChooseFaction(eFACTION::FACTION_ORDER); }
    void OnClickFactionChaos() { ChooseFaction(eFACTION::FACTION_CHAOS); }
    void OnClickCreate();
    void OnClickBack();
    void OnCheckNickName();
    void OnChangeNickname();

    LAYOUT_FIELDS(goSelectFaction, viewSelectJob, inputnick, btn_ok, btn_cancel, labelTitle, labelDescription,
                  spriteAbility, enterSounds)
    LAYOUT_HANDLERS(On(btn_ok, OnClickCreate), On(btn_cancel, OnClickBack), On(inputnick, OnChangeNickname),
                    OnClickFactionOrder, OnClickFactionChaos, OnCheckNickName)

protected:
    void created() override;
    void enabled() override;
    void updated() override;
    void disabled() override;

private:
    void ChooseFaction(eFACTION faction);
    Task IntroAction(Ref<Animator> animator);
    void IntroActionEnd();
    static Opt<CameraClips> film(); // camera paths of the intro animation
    void SetAbilitySprite();
    void CheckName(const std::string& name, Action allowed);
    void ConfirmName(const Held<const SelectBuildChar>& player);
    void CreatePlayer(const SelectBuildChar& player);

    Ref<Animator> selectedAnimater; // of the figure in its intro animation
    double introEnd_ = 0;           // latest end of the intro, in Time::game()
    TaskHandle intro_;
    int32_t check_ = 0; // number of the last name check; replies to earlier ones are ignored
};

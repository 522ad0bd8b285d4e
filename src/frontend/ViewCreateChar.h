#pragma once

#include "engine/ui/Button.h"
#include "engine/ui/Input.h"
#include "frontend/ViewSelectJob.h"
#include "ui/UIStarSprite.h"

class Animator;
class CameraClips;
class SelectBuildChar;

/// A new character: the player chooses its side, then its class, and gives it a name.
class ViewCreateChar : public Component
{
public:
    Ref<GameObject> goSelectFaction; // the first page
    Ref<ViewSelectJob> viewSelectJob;
    Ref<Input> inputnick;
    Opt<Button> btn_ok, btn_cancel;
    Opt<Label> labelTitle, labelDescription;
    Opt<UIStarSprite> spriteAbility;
    std::vector<std::string> enterSounds; // the voices of each class, as man and as woman
    Ref<CharacterSelect> scene;

    // ---- What the player has chosen
    eCLASS _SelectClass = eCLASS::CLASS_1;
    eGENDER _SelectGender = eGENDER::GENDER_MALE;
    eFACTION _SelectFaction = eFACTION::FACTION_ORDER;

    bool sendRequest = false;   // a character is being made
    bool selectFaction = false; // only the side has changed: the next figure just stands there

    void Clear();
    /// Shows the figure of the player's choice.
    void UpdateInfo();
    /// A figure steps forward. Without an animator there is none to wait for.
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
    static Opt<CameraClips> film(); // how the main camera shows who steps forward
    void SetAbilitySprite();
    void CheckName(const std::string& name, Action allowed);
    void ConfirmName(const Held<const SelectBuildChar>& player);
    void CreatePlayer(const SelectBuildChar& player);

    Ref<Animator> selectedAnimater; // of the figure that steps forward
    double introEnd_ = 0;           // at the latest, whatever its clips say
    TaskHandle intro_;
    int32_t check_ = 0; // of a name: only the last one counts, until the player goes back
};

#pragma once

#include "engine/Callback.h"
#include "engine/Math.h"
#include "engine/ui/Toggle.h"
#include "net/protocol/Enums.h"
#include "ui/SkillSlot.h"

class CharacterSelect;

/// Where the player chooses the class of a new character, sees its skills, and watches them: in the dark, in slow motion,
/// with a camera that goes around the figure.
class ViewSelectJob : public Component
{
public:
    Ref<GameObject> uiLeft, uiRight, uiInput; // all that is hidden while a skill shows
    std::array<Ref<Toggle>, 2> toggleFaction; // order, chaos
    std::array<Ref<Toggle>, 6> toggleJob;
    std::array<Ref<Toggle>, 2> toggleGender; // man, woman
    std::array<Ref<SkillSlot>, 6> skillSlots;
    Ref<CharacterSelect> scene;

    /// A figure is on its way, or steps forward: until then no other class and no other side can be chosen.
    bool isCharSelecting = false;

    /// Of the player's choice: what is switched on, and the skills.
    void ShowChoice();
    /// The effect on the sign of a class.
    void ShowJobFx(eCLASS wclass);

    void OnUpdateGender1() { ChooseGender(eGENDER::GENDER_MALE); }
    void OnUpdateGender2() { ChooseGender(eGENDER::GENDER_FEMALE); }
    void OnUpdateFaction1() { ChooseFaction(eFACTION::FACTION_ORDER); }
    void OnUpdateFaction2() { ChooseFaction(eFACTION::FACTION_CHAOS); }

    LAYOUT_FIELDS(uiLeft, uiRight, uiInput, toggleFaction, toggleJob, toggleGender, skillSlots)
    LAYOUT_HANDLERS(On(toggleGender, OnUpdateGender1, OnUpdateGender2),
                    On(toggleFaction, OnUpdateFaction1, OnUpdateFaction2))

protected:
    void created() override;
    void afterUpdated() override;
    void disabled() override;
    void destroyed() override;

private:
    void OnClickJob();
    void ChooseGender(eGENDER gender);
    void ChooseFaction(eFACTION faction);
    void ShowNewChoice();
    void UpdateSkill();
    void OnClickSkill(const Ref<SkillSlot>& slot);

    // ---- The preview of a skill
    Task ShowSkillAction(int32_t action);
    void EndSkillAction();
    Task Fade(float from, float to);
    void ShowSelectUI(bool on);

    Ref<GameObject> dummyObject; // carries the camera along with the figure
    Opt<GameObject> darkCamera;  // sees the scene,
    Opt<GameObject> darkQuad;    // which disappears behind this
    Opt<GameObject> fxObj;
    Ref<GameObject> activeCharTrans; // the figure's root bone, while the camera goes with it

    TaskHandle preview_;
    struct View // of the main camera, before the preview
    {
        Ref<GameObject> parent;
        Vec3 position;
        Quat rotation;
        float angle;
        int layers;
        Color background;
    };
    std::optional<View> before_;
    Ref<GameObject> stage_; // of the preview
    Ref<GameObject> effect_;
};

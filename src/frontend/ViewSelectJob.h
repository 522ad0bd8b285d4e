#pragma once

#include "engine/Callback.h"
#include "engine/Math.h"
#include "engine/ui/Toggle.h"
#include "net/protocol/Enums.h"
#include "ui/SkillSlot.h"

class CharacterSelect;

/// Class selection for a new character. Previews the skills of a class in slow motion.
class ViewSelectJob : public Component
{
public:
    Ref<GameObject> uiLeft, uiRight, uiInput; // hidden during a skill preview
    std::array<Ref<Toggle>, 2> toggleFaction; // order, chaos
    std::array<Ref<Toggle>, 6> toggleJob;
    std::array<Ref<Toggle>, 2> toggleGender; // male, female
    std::array<Ref<SkillSlot>, 6> skillSlots;
    Ref<CharacterSelect> scene;

    /// A figure is loading or in its intro animation; class and faction cannot be changed meanwhile.
    bool isCharSelecting = false;

    /// Updates toggles and skills to the current choice.
    void ShowChoice();
    /// Shows the selection effect on the emblem of a class.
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

    // ---- Skill preview
    Task ShowSkillAction(int32_t action);
    void EndSkillAction();
    Task Fade(float from, float to);
    void ShowSelectUI(bool on);

    Ref<GameObject> dummyObject; // moves the camera along with the figure
    Opt<GameObject> darkCamera;  // renders the scene
    Opt<GameObject> darkQuad;    // dark background in front of the scene
    Opt<GameObject> fxObj;
    Ref<GameObject> activeCharTrans; // the figure's root bone while the camera follows it

    TaskHandle preview_;
    struct View // main camera settings before the preview
    {
        Ref<GameObject> parent;
        Vec3 position;
        Quat rotation;
        float angle;
        int layers;
        Color background;
    };
    std::optional<View> before_;
    Ref<GameObject> stage_; // effects of the preview
    Ref<GameObject> effect_;
};

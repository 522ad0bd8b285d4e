#pragma once

#include "engine/ui/Toggle.h"
#include "features/items/BattleSetTab.h"
#include "ui/SkillSlot.h"
#include "ui/UIInternalBase.h"

struct _PACKET_RESPONSE_AUTO_SKILL;

/// The quick slots of the present preset, and which of them the character uses by itself.
class UISkillPreset : public UIInternalBase
{
public:
    bool changeAutoToggle = false; // what is used automatically has changed, and the server does not know

    /// A slot that holds a skill is touched; and: another preset is the present one.
    Listeners<const Ref<SkillSlot>&> OnClickEquipedSkill;
    Listeners<> OnChangePreset;

    void UpdateData();
    /// Marks all slots. The callback hears of the next one that is touched, in the place of the others.
    void SetEquipMode(bool mode, SkillSlot::ClickItem callback);

    std::array<Ref<Sprite>, 2> spriteJob;
    Ref<BattleSetTab> battleSetTab;
    std::array<Ref<SkillSlot>, 5> skillSlots;
    std::array<Ref<Toggle>, 5> toggleSkillAuto;

    LAYOUT_FIELDS(spriteJob, battleSetTab, skillSlots, toggleSkillAuto)

protected:
    void created() override;
    void Opening() override { UpdateData(); }
    void Closing() override;
    void quitting() override;

private:
    void OnClickSlot(const Ref<SkillSlot>& slot);
    void OnChangeAuto(size_t slot);
    void OnSetPreset(int32_t index);
    void CheckChangeSkillAuto(int32_t preset);
    static int32_t onAutoSkill(const Held<_PACKET_RESPONSE_AUTO_SKILL>& reply);

    SkillSlot::ClickItem OnClickSkillEquip; // for one touch
    int32_t currentPreset = 0;              // the one that shows
};

#pragma once

#include "engine/ui/Toggle.h"
#include "features/items/BattleSetTab.h"
#include "ui/SkillSlot.h"
#include "ui/UIInternalBase.h"

struct _PACKET_RESPONSE_AUTO_SKILL;

/// Panel of the quick slots of the active preset, with a toggle for the automatic use of each skill.
class UISkillPreset : public UIInternalBase
{
public:
    bool changeAutoToggle = false; // settings for automatic use have changed, and were not sent yet

    /// Event: the player has tapped a slot, which may be empty. Not sent while the slot's skill is on cooldown, or if the tap
    /// goes to the callback of SetEquipMode().
    Listeners<const Ref<SkillSlot>&> OnClickEquipedSkill;
    /// Event: another preset has become active.
    Listeners<> OnChangePreset;

    void UpdateData();
    /// Marks all slots, and redirects the next OnClickEquipedSkill event to `callback`. `mode` false with an empty `callback`:
    /// removes the marks and the redirection.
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

    SkillSlot::ClickItem OnClickSkillEquip; // for one tap
    int32_t currentPreset = 0;              // displayed preset
};

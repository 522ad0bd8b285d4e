#pragma once

#include "engine/ui/UIScrollView.h"
#include "features/growth/UISkillList.h"

class SkillSlot;
class UISkillPreset;

/// List of active skills, common or rare. To assign a skill, the player switches on its toggle and taps a quick slot.
class UISkillActiveList : public UISkillList
{
public:
    Ref<UISkillPreset> uiSkillPreset; // quick slots, shared by all lists
    int32_t skillCategory = 0;        // 1 common skills, 3 rare skills

    void UpdateData();
    /// Updates the displayed cooldowns of the skills.
    void UpdateCoolTimeData();
    void ScrollToFocus(int32_t skillid);

    // ---- Handlers of list items and slots
    void OnClickSkillSlot(const Ref<UISkillInfo>& skillInfo) { SkillSelect(skillInfo); }
    void OnClickSkillEquip(const Ref<UISkillInfo>& skillInfo);
    void OnClickSkillUnequip(const Ref<UISkillInfo>& skillInfo);
    void OnClickPresetSlot(const Ref<SkillSlot>& slot);
    void OnClickPresetEquipedSkill(const Ref<SkillSlot>& slot);
    void OnChangePreset();

    Ref<UIScrollView> uiPanel;

    LAYOUT_FIELDS(uiPanel)

protected:
    void Opening() override;
    void Closing() override;

private:
    void SetData();
    void StopEquip();

    Ref<UISkillInfo> equipSkill; // skill to assign to the next tapped slot
    int32_t focusSkill = 0;      // skill to scroll to when the list opens
};

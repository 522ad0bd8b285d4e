#pragma once

#include "engine/ui/UIScrollView.h"
#include "features/growth/UISkillList.h"

class SkillSlot;
class UISkillPreset;

/// The skills that the player can use, common or rare ones. Each can be put into a quick slot: its switch is turned on,
/// and then it waits until a slot is touched.
class UISkillActiveList : public UISkillList
{
public:
    Ref<UISkillPreset> uiSkillPreset; // the slots, beside all of these lists
    int32_t skillCategory = 0;        // what it lists: 1 common skills, 3 rare ones

    void UpdateData();
    /// The player's abilities shorten them.
    void UpdateCoolTimeData();
    void ScrollToFocus(int32_t skillid);

    // ---- For its rows, and the slots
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

    Ref<UISkillInfo> equipSkill; // waits for a slot
    int32_t focusSkill = 0;      // it shows this one when it is next opened
};

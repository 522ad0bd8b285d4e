/*
 * Keeps at most one list item selected and creates items from the shared template. Derived lists
 * attach their own callbacks to the returned item.
 */
#include "features/growth/UISkillList.h"

#include "engine/LayoutBuilder.h"

void UISkillList::SkillSelect(const Ref<UISkillInfo>& skillInfo)
{
    // Unmarking comes first, so selecting the same item again leaves it marked.
    if (selectSkill) selectSkill->Select(false);
    selectSkill = skillInfo;
    if (selectSkill) selectSkill->Select(true);
}

Ref<UISkillInfo> UISkillList::AddSkill(const SkillManager::SkillGroup& group) const
{
    const auto row = baseSkillInfo.copy(uiTable->object());
    row->SetSkill(group);
    return row;
}

#pragma once

#include "engine/ui/Table.h"
#include "features/growth/UISkillInfo.h"
#include "ui/UIInternalBase.h"

/// Base of the lists in the window of the skills. It makes its rows once, and then keeps them up to date.
class UISkillList : public UIInternalBase
{
public:
    Template<UISkillInfo> baseSkillInfo; // the window has one for all lists
    /// Marks this one only; none: no one.
    void SkillSelect(const Ref<UISkillInfo>& skillInfo);

    Ref<Table> uiTable;

    LAYOUT_FIELDS(uiTable)

protected:
    std::vector<Ref<UISkillInfo>> skills() const { return uiTable->object()->getAllBelow<UISkillInfo>(true); }
    Ref<UISkillInfo> AddSkill(const SkillManager::SkillGroup& group) const;

    bool setData = false; // the rows are there

private:
    Ref<UISkillInfo> selectSkill;
};

#pragma once

#include "engine/ui/Table.h"
#include "features/growth/UISkillInfo.h"
#include "ui/UIInternalBase.h"

/// Base class of the skill lists in the skills window.
class UISkillList : public UIInternalBase
{
public:
    Template<UISkillInfo> baseSkillInfo; // shared by all lists of the window
    /// Marks `skillInfo` as selected, and unmarks the previous skill. Null: marks none.
    void SkillSelect(const Ref<UISkillInfo>& skillInfo);

    Ref<Table> uiTable;

    LAYOUT_FIELDS(uiTable)

protected:
    std::vector<Ref<UISkillInfo>> skills() const { return uiTable->object()->getAllBelow<UISkillInfo>(true); }
    Ref<UISkillInfo> AddSkill(const SkillManager::SkillGroup& group) const;

    bool setData = false; // the list items exist

private:
    Ref<UISkillInfo> selectSkill;
};

#pragma once

#include "features/growth/UISkillList.h"
#include "features/items/UIEquip.h"

/// List of passive skills, beside the character.
class UISkillPassiveList : public UISkillList
{
public:
    Ref<UIEquip> uiEquip;
    inline static bool updatePassive = false; // levels have changed since the last update

    /// Updates the list. `updateModel`: also the character, which another window may have changed.
    void UpdateData(bool updateModel);

    LAYOUT_FIELDS(uiEquip)

protected:
    void Opening() override;

private:
    void SetData();
    void UpdateModel();
};

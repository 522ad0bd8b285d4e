#pragma once

#include "features/growth/UISkillList.h"
#include "features/items/UIEquip.h"

/// The passive skills, beside the character that has them.
class UISkillPassiveList : public UISkillList
{
public:
    Ref<UIEquip> uiEquip;
    inline static bool updatePassive = false; // their levels have changed since they were last drawn

    /// With `updateModel`, the character as well: it may have changed while another window was open.
    void UpdateData(bool updateModel);

    LAYOUT_FIELDS(uiEquip)

protected:
    void Opening() override;

private:
    void SetData();
    void UpdateModel();
};

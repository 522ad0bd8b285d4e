#pragma once

#include "features/growth/UISkillList.h"
#include "features/items/UIEquip.h"

/// List of passive skills, shown beside the player's character.
class UISkillPassiveList : public UISkillList
{
public:
    Ref<UIEquip> uiEquip;
    inline static bool updatePassive = false; // levels have changed since the last update

    /// Updates the list. `updateModel`: also updates the model of the player's character.
    void UpdateData(bool updateModel);

    LAYOUT_FIELDS(uiEquip)

protected:
    void Opening() override;

private:
    void SetData();
    void UpdateModel();
};

#pragma once

#include "features/items/UIEquip.h"

/// The passive skills, in the window of the skills.
class UISkillPassiveList : public UIInternalBase
{
public:
    Ref<UIEquip> uiEquip;
    inline static bool updatePassive = false; // its levels have changed since it was last drawn
};

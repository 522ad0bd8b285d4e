#pragma once

#include "features/growth/UISkillActiveList.h"
#include "features/growth/UISkillPassiveList.h"
#include "ui/NGUIBehaviour.h"

/// The skills.
class InterSkillList : public NGUIBehaviour
{
public:
    Ref<UISkillActiveList> uiSkillActiveList;
    Ref<UISkillPassiveList> uiSkillPassiveList;
};

#pragma once

#include "engine/Callback.h"
#include "engine/Unbuilt.h"
#include "features/growth/UISkillActiveList.h"
#include "features/growth/UISkillPassiveList.h"
#include "ui/NGUIBehaviour.h"

/// The skills.
class InterSkillList : public NGUIBehaviour
{
public:
    Ref<UISkillActiveList> uiSkillActiveList;
    Ref<UISkillPassiveList> uiSkillPassiveList;
    /// Whether something new is in it.
    static void CheckBadgePath(Callback<void(bool)> actionResult) { UNBUILT(actionResult); }
};

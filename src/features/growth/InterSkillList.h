#pragma once

#include "engine/Callback.h"
#include "engine/Unbuilt.h"
#include "features/growth/UISkillActiveList.h"
#include "features/growth/UISkillCombine.h"
#include "features/growth/UISkillPassiveList.h"
#include "features/growth/UISkillPreset.h"
#include "ui/NGUIBehaviour.h"

/// The skills.
class InterSkillList : public NGUIBehaviour
{
public:
    Ref<UISkillActiveList> uiSkillActiveList;
    Ref<UISkillPassiveList> uiSkillPassiveList;
    Ref<UISkillPreset> uiSkillPreset;
    Ref<UISkillCombine> uiSkillCombine;
    /// Skills have been learned, or put into other slots.
    void UpdateSkillData() { UNBUILT(); }
    /// Whether something new is in it.
    static void CheckBadgePath(Callback<void(bool)> actionResult) { UNBUILT(actionResult); }
};

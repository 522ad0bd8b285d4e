#pragma once

#include "engine/Callback.h"
#include "engine/Unbuilt.h"
#include "features/growth/UIAchievement.h"
#include "net/protocol/records/User.h"
#include "ui/NGUIBehaviour.h"

/// The achievements.
class InterAchievement : public NGUIBehaviour
{
public:
    Opt<UIAchievement> uiAchievement;
    void UpdateData(const _ACHIEVE_DATA& achieve) { UNBUILT(); }
    /// Whether something new is in it.
    static void CheckBadgePath(Callback<void(bool)> actionResult) { UNBUILT(actionResult); }
};

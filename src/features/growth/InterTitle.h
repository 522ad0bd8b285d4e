#pragma once

#include "engine/Callback.h"
#include "engine/Unbuilt.h"
#include "ui/NGUIBehaviour.h"

/// The titles.
class InterTitle : public NGUIBehaviour
{
public:
    void UpdatePower() { UNBUILT(); }
    void UpdateData(bool updateInfo) { UNBUILT(); }
    static bool HasTitle(int32_t nItemID) { UNBUILT(); }
    /// Whether something new is in it.
    static void CheckBadgePath(Callback<void(bool)> actionResult) { UNBUILT(actionResult); }
};

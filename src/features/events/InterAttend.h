#pragma once

#include "engine/Unbuilt.h"
#include "ui/NGUIBehaviour.h"

/// The attendance.
class InterAttend : public NGUIBehaviour
{
public:
    bool CheckEnableReward() { UNBUILT(); }
    using NGUIBehaviour::OnOpen;
    /// `result` runs when the window closes.
    void OnOpen(Action result) { UNBUILT(result); }
    void UpdateStateDaily() { UNBUILT(); }
};

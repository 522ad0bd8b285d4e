#pragma once

#include "engine/Unbuilt.h"
#include "ui/NGUIBehaviour.h"

/// The attendance.
class InterAttend : public NGUIBehaviour
{
public:
    bool CheckEnableReward() { UNBUILT(); }
    void UpdateStateDaily() { UNBUILT(); }
};

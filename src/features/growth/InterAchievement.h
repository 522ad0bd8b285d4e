#pragma once

#include "engine/Unbuilt.h"
#include "net/protocol/records/User.h"
#include "ui/NGUIBehaviour.h"

/// The achievements.
class InterAchievement : public NGUIBehaviour
{
public:
    void UpdateData(const _ACHIEVE_DATA& achieve) { UNBUILT(); }
};

#pragma once

#include "engine/Unbuilt.h"
#include "ui/UIInternalBase.h"

/// The list of achievements.
class UIAchievement : public UIInternalBase
{
public:
    /// Shows the achievements of a group.
    void FindByGroup(int32_t group) { UNBUILT(); }
};

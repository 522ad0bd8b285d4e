#pragma once

#include "engine/Unbuilt.h"
#include "ui/UIInternalBase.h"

/// The quest of the week.
class UIWeeklyQuest : public UIInternalBase
{
public:
    void SetData() { UNBUILT(); }
    void rewardset() { UNBUILT(); }
};

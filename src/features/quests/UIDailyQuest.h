#pragma once

#include "engine/Unbuilt.h"
#include "ui/UIInternalBase.h"

/// The quests of the day.
class UIDailyQuest : public UIInternalBase
{
public:
    void UpdateData() { UNBUILT(); }
};

#pragma once

#include "engine/Unbuilt.h"
#include "ui/NGUIBehaviour.h"

/// Asks whether to begin the day's quests from scrolls anew.
class InterSubQuestMsg01 : public NGUIBehaviour
{
public:
    void Open(Action actionReset) { UNBUILT(); }
};

#pragma once

#include "engine/Unbuilt.h"
#include "features/quests/UISubQuest.h"
#include "ui/NGUIBehaviour.h"

/// The quests.
class InterQuest : public NGUIBehaviour
{
public:
    Opt<UISubQuest> uiSubQuest;
    void SelectTab(int32_t nTab) { UNBUILT(); }
    /// With the quests that scrolls bring.
    void OpenSubTab() { UNBUILT(); }
    /// Whether something new is in it.
    static void CheckBadgePath(Callback<void(bool)> actionResult) { UNBUILT(actionResult); }
};

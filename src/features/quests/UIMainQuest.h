#pragma once

#include "engine/Unbuilt.h"
#include "ui/UIInternalBase.h"

/// The main quests, by chapter.
class UIMainQuest : public UIInternalBase
{
public:
    bool openCurrentClearQuest = false; // the next time with the chapter whose reward waits
    void rewardItemSet() { UNBUILT(); }
    /// A zone is done: tells so, and leads to its reward.
    void ZoneClearNotify() { UNBUILT(); }
};

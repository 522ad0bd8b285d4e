#pragma once

#include "engine/Slots.h"
#include "engine/Unbuilt.h"
#include "net/protocol/records/Items.h"
#include "ui/UIInternalBase.h"

/// The quests that scrolls bring.
class UISubQuest : public UIInternalBase
{
public:
    /// Begins that of a scroll; it asks first when another one runs.
    void InvenSubQuestRun(const Held<_ITEM_DATA>& item, Action actionStarted) { UNBUILT(actionStarted); }
    /// The player has a reward: the next scroll that he has chosen begins.
    void CheckSequence() { UNBUILT(); }
    void ResetButtonEnableCheck() { UNBUILT(); }
};

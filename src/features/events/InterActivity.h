#pragma once

#include "engine/Unbuilt.h"
#include "net/protocol/records/User.h"
#include "ui/NGUIBehaviour.h"

/// What there is to do today.
class InterActivity : public NGUIBehaviour
{
public:
    void PlayerLevelup() { UNBUILT(); }
    void UpdateQuest(const _QUEST_DATA& quest) { UNBUILT(); }
};

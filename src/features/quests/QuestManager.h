#pragma once

#include "core/MonoSingleton.h"
#include "engine/Unbuilt.h"
#include "net/protocol/records/User.h"

#include <span>

/// The player's quests.
class QuestManager : public MonoSingleton<QuestManager>
{
public:
    bool hasSubQuest() { UNBUILT(); }
    /// One before the present quest of its chain counts as done.
    eQUESTSTATE GetQuestState(int32_t questID) { UNBUILT(); }
    void QuestUpdate(const _QUEST_DATA& quest) { UNBUILT(); }
    void QuestInit(std::span<const _QUEST_DATA> quests) { UNBUILT(); }
};

#pragma once

#include "core/MonoSingleton.h"
#include "engine/Slots.h"
#include "engine/Unbuilt.h"
#include "net/protocol/records/User.h"

#include <span>

class GameObject;

/// A quest as the player sees it.
struct QuestInfo
{
    eQUESTSTATE eQuestState{};
    int32_t Target = 0;       // who has it: of the creature table
    int32_t rewardTarget = 0; // who gives the reward

    bool _bShowText = true;
    bool _findQuestTarget = false; // somebody to hunt is being looked for

    /// Goes on with it: to who has it, to its place, or to the reward.
    void QuestPlay() { UNBUILT(); }
    /// Attacks the next one that it asks for.
    void HuntAction() { UNBUILT(); }
};

/// The player's quests.
class QuestManager : public MonoSingleton<QuestManager>
{
public:
    Held<QuestInfo> _mainQeust, _subQeust, _weeklyQeust, _eventQeust;
    // The marks over those who have the event quest and its reward. There is one of each.
    Ref<GameObject> _eventQuestFX, _eventQuestRewardFX;

    /// Starts the event quest.
    void RunEventQuest(int32_t questID) { UNBUILT(); }
    bool hasSubQuest() { UNBUILT(); }
    /// One before the present quest of its chain counts as done.
    eQUESTSTATE GetQuestState(int32_t questID) { UNBUILT(); }
    void QuestUpdate(const _QUEST_DATA& quest) { UNBUILT(); }
    void QuestInit(std::span<const _QUEST_DATA> quests) { UNBUILT(); }
};

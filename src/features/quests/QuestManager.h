#pragma once

#include "core/MonoSingleton.h"
#include "engine/Unbuilt.h"
#include "features/quests/QuestMap.h"
#include "net/protocol/records/User.h"

#include <span>

class GameObject;

/// The player's quests.
class QuestManager : public MonoSingleton<QuestManager>
{
public:
    Held<QuestInfo> _mainQeust, _subQeust, _weeklyQeust, _eventQeust;
    QuestMap _dailyQeust, _guildQeust, _dungeonEnter;
    bool _mainQeustEndComplete = false; // the player has done the last one of the main chain
    // The marks over those who have the event quest and its reward. There is one of each.
    Ref<GameObject> _eventQuestFX, _eventQuestRewardFX;

    /// Starts the event quest.
    void RunEventQuest(int32_t questID) { UNBUILT(); }
    bool hasSubQuest() const { return _subQeust != nullptr; }
    /// One before the present quest of its chain counts as done.
    eQUESTSTATE GetQuestState(int32_t questID) { UNBUILT(); }
    void QuestUpdate(const _QUEST_DATA& quest) { UNBUILT(); }
    /// The player has left the party.
    void DeleteAllDungeonEnter() { UNBUILT(); }
    void QuestInit(std::span<const _QUEST_DATA> quests) { UNBUILT(); }
    /// The texts of those that are in no row by themselves: the tracker renews the others.
    void UpdateLanguage();
};

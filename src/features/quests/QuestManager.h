#pragma once

#include "core/MonoSingleton.h"
#include "engine/DateTime.h"
#include "features/quests/QuestMap.h"
#include "net/protocol/records/User.h"

#include <cmath>
#include <functional>
#include <limits>
#include <map>
#include <span>

class Entity;
class GameObject;
struct _TABLE_Quest;
struct _TABLE_ZONE;

/// The player's quests, as the server tells of them. Each goes on by itself when its state changes, and the tracker and
/// the window of quests follow.
class QuestManager : public MonoSingleton<QuestManager>
{
public:
    Held<QuestInfo> _mainQeust, _subQeust, _weeklyQeust, _eventQeust;
    QuestMap _dailyQeust, _guildQeust, _dungeonEnter;
    std::map<int32_t, _QUEST_DATA> _clearQeust; // rewards for so many quests, or for a whole zone, by their ids
    int32_t _currentClearQuestID = 0;           // the zone whose reward waits
    bool _mainQeustEndComplete = false;         // the player has done the last one of the main chain
    bool _isNpcTalking = false;
    // Something new is in these tabs of the window.
    bool _newMainCondition = false, _newDailyCondition = false, _newWeeklyCondition = false, _newSubCondition = false;
    // The marks over those who have the event quest and its reward. There is one of each.
    Ref<GameObject> _eventQuestFX, _eventQuestRewardFX;
    Ref<Entity> lastSpeaker;
    double lastTalkEnd = -INFINITY; // by the game's time
    TaskHandle waitingTalk;         // until somebody is there who talks of a quest; only the newest counts
    TaskHandle zoneClear;           // until the player sees the result of a zone

    // ---- What the server says
    /// All that a character has, who may still be on his way.
    void QuestInit(std::span<const _QUEST_DATA> quests);
    void QuestClear();
    void QuestUpdate(const _QUEST_DATA& quest);
    void UpdateDailyQuest(const _QUEST_DATA& quest);
    void UpdateWeeklyQuest(const _QUEST_DATA& quest);
    void UpdateGuildQuest(const _QUEST_DATA& quest);
    void AddSubQuest(const _QUEST_DATA& quest);
    /// Changes the one of this record, or adds it to those of a window unless there are so many.
    static void TakeOrAdd(QuestMap& quests, const _QUEST_DATA& record, eQUESTTYPE type,
                          size_t most = std::numeric_limits<size_t>::max());
    /// The player has given the main quest up: it begins anew.
    void GiveUp(const _QUEST_DATA& quest);
    /// The player has its reward.
    void RemoveQuest(int32_t questID);
    /// So many scrolls can still be used today.
    void SetQuestCount(int32_t count);
    /// All that shows them, after a login or at midnight: then others are left to the player.
    void Renew();
    /// The player has left the party.
    void DeleteAllDungeonEnter();

    // ---- What the player does
    /// Accepts one. The callback hears of its new record, or null when that has failed.
    void ReqQuestRegist(int32_t questID, Callback<void(const _QUEST_DATA*)> done = {});
    /// Who has the event quest offers it, or gives its reward.
    void RunEventQuest(int32_t questID);

    // ---- Questions
    bool hasSubQuest() const { return _subQeust != nullptr; }
    static int32_t GetQuestType(int32_t questID);
    /// How far the player has come in the story; empty before he hears of it.
    _QUEST_DATA MainRecord() const;
    /// One before the present quest of its chain counts as done.
    eQUESTSTATE GetQuestState(int32_t questID);
    /// Of the main chain.
    bool IsClearQuest(int32_t questID);
    /// Who waits outside for the player, who has done in a dungeon what the story has sent him for; 0: nobody.
    int32_t WhoAwaits(const std::function<bool(const _TABLE_ZONE&)>& isDungeon) const;
    /// A touch that was still meant for the last page must not ask him for anything.
    bool HasJustTalked(const Ref<Entity>& person) const;
    /// Who has rewarded the end of the story talks of that once on the same day, before he does what he is there for.
    std::string TakeWordsAfterTheEnd(int32_t person);
    /// When it was offered, and when it was done: the lines of a quest's talks.
    static std::vector<uint32_t> TalksOf(const _TABLE_Quest& quest);
    /// Looks for what is new: in the tab of 8 main, 6 daily, 7 weekly, 2 secondary quests, or in all with 0.
    void UpdateNewCondition(int32_t kind);

    /// The texts of those that are in no row by themselves: the tracker renews the others.
    void UpdateLanguage();

private:
    Task WaitEntityMyself(std::vector<_QUEST_DATA> quests);
    void Route(const _QUEST_DATA& quest);
    void UpdateMainQuest(const _QUEST_DATA& quest);
    void UpdateSubQuest(const _QUEST_DATA& quest);
    void UpdateEventQuest(const _QUEST_DATA& quest);
    void UpdateDungeonEnter(const _QUEST_DATA& quest);
    void UpdateClearQuest(const _QUEST_DATA& quest, eQUESTTYPE type);
    Task NotifyZoneClear();

    /// What the character does by itself follows the record.
    void GoOn(const Held<QuestInfo>& quest, const _QUEST_DATA& record);
    Task RewardLater(Held<QuestInfo> quest);
    void ShowReward() const;
    void ShowQuestMark() const;
    void ShowMainQuest();
    void ShowGuildQuests();
    void ShowEventQuest();

    bool NewConditionItem(eQUESTTYPE kind) const;
    bool CheckDailyCont() const;
    bool GetCurrentRewardCheck() const;

    TaskHandle login_;
    DateTime storyEnd_; // the day
};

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

/// Manager of the player's quests. Applies changes from the server, updates the tracker and the quest window, and can continue
/// the main quest automatically.
class QuestManager : public MonoSingleton<QuestManager>
{
public:
    Held<QuestInfo> _mainQeust, _subQeust, _weeklyQeust, _eventQeust;
    QuestMap _dailyQeust, _guildQeust, _dungeonEnter;
    std::map<int32_t, _QUEST_DATA> _clearQeust; // records of rewards for quest counts and completed zones, by quest id
    int32_t _currentClearQuestID = 0;           // reward quest of the last completed zone
    bool _mainQeustEndComplete = false;         // the last main quest is done
    bool _isNpcTalking = false;
    // Badges of the quest window's tabs.
    bool _newMainCondition = false, _newDailyCondition = false, _newWeeklyCondition = false, _newSubCondition = false;
    // Marks above the NPCs that offer the event quest and its reward.
    Ref<GameObject> _eventQuestFX, _eventQuestRewardFX;
    Ref<Entity> lastSpeaker;
    double lastTalkEnd = -INFINITY; // game time
    TaskHandle waitingTalk;         // waits until the NPC of a quest dialogue is near; a new one replaces it
    TaskHandle zoneClear;           // runs until the player sees the result of a zone

    // ---- Updates from the server
    /// Clears all quests, and adds `quests` once the entity of the player's character has loaded.
    void QuestInit(std::span<const _QUEST_DATA> quests);
    void QuestClear();
    void QuestUpdate(const _QUEST_DATA& quest);
    void UpdateDailyQuest(const _QUEST_DATA& quest);
    void UpdateWeeklyQuest(const _QUEST_DATA& quest);
    void UpdateGuildQuest(const _QUEST_DATA& quest);
    void AddSubQuest(const _QUEST_DATA& quest);
    /// Updates a known quest from `record`, or adds a new quest if the list has fewer than `most` quests. Ignores a record that
    /// changes the state of a known quest to anything but accepted or fulfilled.
    static void TakeOrAdd(QuestMap& quests, const _QUEST_DATA& record, eQUESTTYPE type,
                          size_t most = std::numeric_limits<size_t>::max());
    /// Resets the main quest to the record from the server, after the player has abandoned it.
    void GiveUp(const _QUEST_DATA& quest);
    /// Removes a quest after its reward was taken. The last main quest and quests of the season pass stay, as completed. Does
    /// not change `_clearQeust`.
    void RemoveQuest(int32_t questID);
    /// Sets the number of quest scrolls that can still be used today.
    void SetQuestCount(int32_t count);
    /// Updates the quest windows and the tracker after a login or the daily reset.
    void Renew();
    /// Clears the list of running dungeons that the player can join, also in the tracker.
    void DeleteAllDungeonEnter();

    // ---- Player actions
    /// Accepts a quest. The callback receives the new record, or null on failure.
    void ReqQuestRegist(int32_t questID, Callback<void(const _QUEST_DATA*)> done = {});
    /// Starts the dialogue that offers the event quest or its reward, depending on the state of the quest.
    void RunEventQuest(int32_t questID);

    // ---- Queries
    bool hasSubQuest() const { return _subQeust != nullptr; }
    static int32_t GetQuestType(int32_t questID);
    /// Returns the id and state of the main quest, or an empty record if there is none.
    _QUEST_DATA MainRecord() const;
    /// Returns the state of a main quest or of a quest from a scroll: complete if it comes before the current one.
    /// QUESTSTATE_NONE for other types.
    eQUESTSTATE GetQuestState(int32_t questID);
    /// Whether a quest of the main chain is complete. For a quest about a treasure, checks the main quest that follows.
    bool IsClearQuest(int32_t questID);
    /// Returns the NPC that gives the reward of the main quest, if the quest is accepted, its conditions are met, and one of
    /// them led to a dungeon that `isDungeon` accepts. Otherwise returns 0.
    int32_t AwaitingNpc(const std::function<bool(const _TABLE_ZONE&)>& isDungeon) const;
    /// Whether the last dialogue with this NPC ended less than two seconds ago, so that late taps do not start another one.
    bool HasJustTalked(const Ref<Entity>& person) const;
    /// Returns the final words of the NPC that rewarded the last main quest. Returns them only once, on the day of the reward;
    /// otherwise an empty string.
    std::string TakeWordsAfterTheEnd(int32_t person);
    /// Returns the dialogue lines of a quest: those of the offer and of the reward.
    static std::vector<uint32_t> TalksOf(const _TABLE_Quest& quest);
    /// Updates the flags for the badges on the tabs of the quest window. `kind`: 8 main, 6 daily, 7 weekly, 2 secondary quests,
    /// 0 all.
    void UpdateNewCondition(int32_t kind);

    /// Updates the texts of all quests after a change of the language.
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

    /// Updates `quest` from `record`, and can continue the quest's automatic play. After a hunt, the quest becomes fulfilled
    /// only after a delay: see RewardLater().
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
    DateTime storyEnd_; // date on which the player has finished the story
};

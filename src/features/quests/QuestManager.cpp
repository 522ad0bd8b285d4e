/*
 * Turns the server's quest records into QuestInfo objects, and keeps the tracker, the quest
 * windows and the marks above NPCs in step with them. Records come from the login list or as
 * single updates; Route() looks up the quest type in the quest table and hands the record to the
 * matching update method. Main and scroll quests go through GoOn(), which can also continue
 * automatic play, while the other stored quests merely take over state and counts. The main quest
 * is shared state for much of the rest: its progress decides where NPCs stand and which story
 * quests count as completed. Abandoned and finished quests leave through GiveUp() and
 * RemoveQuest(), because the ordinary updates do not apply such a change of state to a main or
 * scroll quest.
 */
#include "features/quests/QuestManager.h"

#include "engine/ContentLimits.h"
#include "engine/Time.h"
#include "features/events/InterActivity.h"
#include "features/events/SeasonpassMng.h"
#include "features/guild/InterGuild.h"
#include "features/guild/InterManor.h"
#include "features/guild/UIGuildQuest.h"
#include "features/quests/InterQuest.h"
#include "features/quests/InterQuestResult.h"
#include "features/quests/InterQuickQuest.h"
#include "features/quests/MaySetOut.h"
#include "features/quests/TutorialManager.h"
#include "features/quests/Victory.h"
#include "net/protocol/packets/Quests.h"
#include "packets/News.h"
#include "packets/PacketManager.h"
#include "player/GameData.h"
#include "player/UserItems.h"
#include "tables/rows/CreatureRows.h"
#include "tables/rows/QuestRows.h"
#include "tables/rows/ZoneRows.h"
#include "tables/Story.h"
#include "tables/TableManager.h"
#include "ui/Windows.h"
#include "world/EntityMgr.h"
#include "world/EntityNpc.h"
#include "world/SceneChanger.h"

#include <limits>
#include <set>

namespace
{
using enum eQUESTSTATE;
using enum eQUESTTYPE;
using enum eQUESTCOUNT;
using Behaviour = EntityMyself::CurrentBehaviour;

// Limits for TakeOrAdd(). With anyNumber, the comparison with the size of the list does not hold
// back a new quest.
constexpr size_t mostDaily = 3, anyNumber = std::numeric_limits<size_t>::max();

// Null for an id that is not in the quest table. Code below that dereferences the result at once
// relies on the same id having been found earlier, by makeQuest() or GetQuestType().
const _TABLE_Quest* rowOf(int32_t questID) { return TableManager::instance()->mTableQuest.Find(questID); }

/// Whether the record is the completed last quest of its chain.
bool isLast(const _QUEST_DATA& record)
{
    const _TABLE_Quest* const row = rowOf(record.nQuestID);
    return row && row->dwQuestNextID == 0 && record.eQuestState == QUESTSTATE_COMPLETE;
}

Ref<InterQuickQuest> tracker() { return window<InterQuickQuest>(NGType::QuickQuest); }

// Expands a range of dialogue lines into single ids. A start of 0 gives an empty list, and an end
// before the start gives just the first line. For example, 100 to 103 gives four ids, while 100 to
// 0 gives only 100.
std::vector<uint32_t> lines(int32_t first, int32_t last)
{
    std::vector<uint32_t> lines;
    // Computed in 64 bits, so that neither the difference nor the end can overflow. The clamp also
    // keeps a wrong end in the table from producing a huge list.
    const int64_t end = first + std::clamp<int64_t>(int64_t(last) - first + 1, 1, ContentLimits::longestTalk);
    for (int64_t line = first; first != 0 && line < end; ++line) lines.push_back(static_cast<uint32_t>(line));
    return lines;
}

// ---- Creating quests

/// Sets the NPCs that offer the quest and give its reward. NPCs can move during the story, and have another creature id in the
/// new place, so the ids depend on the player's progress. Accepting a main quest can itself move the NPC that gives its reward.
void findPeople(QuestInfo& quest)
{
    // The row is dereferenced without a check, so the quest has to come from makeQuest(), which
    // rejects ids without a row.
    TableManager* const tables = TableManager::instance();
    const _TABLE_Quest* const row = rowOf(quest.QuestID);
    const auto present = [&](int32_t person, eQUESTSTATE state) {
        // A main quest is judged by its own id and the given state, not by the stored main quest,
        // because makeQuest() runs before the new quest is stored. Other quests depend on how far
        // the stored main quest has come.
        const _QUEST_DATA story = quest.isType(QUESTTYPE_EPIC)
                                      ? _QUEST_DATA{.nQuestID = quest.QuestID, .eQuestState = state}
                                      : QuestManager::instance()->MainRecord();
        // The first position that moves and has a place at this point of the story decides. If
        // there is none, the NPC keeps the id from the table.
        for (const _TABLE_POSITION* const home : tables->Query("npcID1 = {0}", tables->mTablePosition, person))
            if (const auto* const place = home->dwMovesTo ? Story(*tables).whereIs(*home, story) : nullptr)
                return place->npcID1;
        return person;
    };
    // The NPC with the offer is looked up as the story stands before the quest is accepted, the
    // one with the reward as it stands afterwards. The two can therefore differ even if the table
    // names the same NPC for both.
    quest.Target = present(row->dwNavigationTargetIndex, QUESTSTATE_NONE);
    quest.rewardTarget = present(row->dwRewordTagetindex, QUESTSTATE_REGIST);
}

// Builds a quest from its table row and the record's state and counts. Returns null if the table
// has no such quest, so callers have to check the result or store it where null means no quest.
Held<QuestInfo> makeQuest(const _QUEST_DATA& record, eQUESTTYPE type)
{
    const _TABLE_Quest* const row = rowOf(record.nQuestID);
    if (!row) return nullptr;
    auto quest = std::make_shared<QuestInfo>();
    quest->QuestID = record.nQuestID;
    quest->QuestType = +type;
    quest->eQuestState = record.eQuestState;
    // For a dungeon, the first count is the zone and not a progress value. Returning here leaves
    // the conditions empty, so the zone cannot be mistaken for a kill count.
    if (type == QUESTTYPE_DUNGEON) {
        quest->nZoneID = record.nCount[0];
        quest->UpdateTexts();
        return quest;
    }
    quest->nQuestGrade = row->dwQuestGrade;
    quest->dwPromptlyClearType = row->dwPromptlyClearType;
    quest->nClearGold = row->dwPromptlyClearCount;
    quest->clearType = row->QuestMission[0]._dwClearType;
    // Adds an entry for each count of the record, even where the mission has type 0. The indices
    // of clearCount, nCount and QuestMission thus stay the same, which take() and GoOn() rely on.
    for (size_t i = 0; i < record.nCount.size(); ++i) {
        const auto& mission = row->QuestMission[i];
        quest->clearCount.push_back({mission._dwClearType, mission._dwValue, record.nCount[i], mission._dwClearCount});
    }
    const auto own = ownCharacter();
    // A reward that is not found still takes up an entry, so the position in listReward matches
    // the one in the table row.
    for (size_t i = 0; i < 3; ++i) {
        const auto* const reward = TableManager::instance()->mTableQuestReward.Find(row->Reward[i]._dwReardID);
        quest->listReward.push_back(
            reward ? QRewardCount{reward->GetItemId(own ? own->info.get() : nullptr), row->Reward[i]._dwCount}
                   : QRewardCount());
    }
    quest->TargetType = row->dwNavigationTargetTpye;
    // Needs QuestID and QuestType, which are set above.
    findPeople(*quest);
    quest->listTalk = lines(row->dwTalkStart_1, row->dwTalkEnd_1);
    quest->listTalkDone = lines(row->dwTalkStart_3, row->dwTalkEnd_3);
    quest->rewardTargetType = row->dwRewordTagetType;
    quest->listRewardTalk = lines(row->dwTalkStart_2, row->dwTalkEnd_2);
    quest->nQuestNextID = row->dwQuestNextID;
    quest->dwMainQuestGroup = row->dwMainQuestGroup;
    quest->dwZoneQuestGroup = row->dwZoneQuestGroup;
    quest->dwZoneCheck = row->dwZoneCheck;
    quest->dwTutorialTime = row->dwTutorialTime;
    quest->dwTutorialIndex = row->dwTutorialIndex;
    quest->dwTutorialByHand = row->dwTutorialByHand;
    // A weekly quest keeps the default level of 1, whatever the table says.
    if (type != QUESTTYPE_WEEKLY) quest->dwQuestLevel = row->dwQuestLevel;
    quest->UpdateTexts();
    return quest;
}

/// Applies a record to a quest, without continuing automatic play. Returns whether the state has changed. Ignores a record that
/// changes the state to anything but accepted or fulfilled.
bool take(QuestInfo& quest, const _QUEST_DATA& record)
{
    // A rejected record leaves the counts alone as well. False therefore means either that nothing
    // was applied or that only the counts were; true means that the quest has just become accepted
    // or fulfilled.
    const bool isNew = record.eQuestState != quest.eQuestState;
    if (isNew && record.eQuestState != QUESTSTATE_REGIST && record.eQuestState != QUESTSTATE_REWARD) return false;
    for (size_t i = 0; i < quest.clearCount.size(); ++i) quest.clearCount[i]._curValue = record.nCount[i];
    quest.eQuestState = record.eQuestState;
    return isNew;
}

/// Calls ChangeReward(), which sets the quest as fulfilled and can lead the character to the reward. If other party members are
/// online, first ends the automatic play of a main quest.
void goOnToReward(QuestInfo& quest)
{
    const auto own = ownCharacter();
    // Has to happen before ChangeReward(), because a main quest travels to its reward only during
    // its automatic play.
    if (own && !goesOnAlone(quest)) {
        own->Drop(Behaviour::MainQuest);
        TutorialManager::instance()->ForgetMainQuest(); // a tutorial may have interrupted it
    }
    quest.ChangeReward({});
    quest.SetQuickItem();
}
} // namespace

// Updates a known quest in place, even if the list is full, and adds an unknown one only while
// there is room. With three daily quests stored, a record for a fourth id is dropped.
void QuestManager::TakeOrAdd(QuestMap& quests, const _QUEST_DATA& record, eQUESTTYPE type, size_t most)
{
    if (const auto quest = quests.Find(record.nQuestID)) {
        take(*quest, record);
    } else if (quests.All().size() < most) {
        if (const auto added = makeQuest(record, type)) quests.Add(added);
    }
}

// ---- Login

void QuestManager::QuestInit(std::span<const _QUEST_DATA> quests)
{
    // Clearing first also stops a login task that is still waiting, so an older list cannot be
    // applied on top of the new one. The task gets its own copy of the records, since it outlives
    // this call and the span may not.
    QuestClear();
    login_ = startTask(WaitEntityMyself({quests.begin(), quests.end()}));
}

void QuestManager::QuestClear()
{
    // The tasks are stopped before the data is cleared, so a pending login cannot fill the lists
    // again. The task of RewardLater() is not among them; it checks by itself whether its quest is
    // still current.
    for (TaskHandle* const task : {&login_, &zoneClear, &waitingTalk}) task->stop();
    _mainQeust = _subQeust = _weeklyQeust = _eventQeust = nullptr;
    for (QuestMap* const quests : {&_dailyQeust, &_guildQeust, &_dungeonEnter}) quests->Clear();
    _clearQeust.clear();
    _currentClearQuestID = 0;
    _mainQeustEndComplete = _isNpcTalking = false;
    storyEnd_ = {};
    SeasonpassMng::instance()->ClearQuest();
    // The tracker may not exist at this point, hence the check.
    if (const auto shown = NGUIManager::instance()->GetUI<InterQuickQuest>(NGType::QuickQuest, false))
        shown->uiQuickQuest->Clear();
}

/// Sets the quests once the character has loaded, since the rewards depend on its class.
Task QuestManager::WaitEntityMyself(std::vector<_QUEST_DATA> quests)
{
    co_await Until([] { return ownCharacter() && ownCharacter()->info; });
    for (const _QUEST_DATA& quest : quests)
        if (quest.nQuestID != 0) Guard("a quest", [&] { Route(quest); });

    // After a reconnect, continue the main quest, or stop if the player has abandoned it.
    const auto own = ownCharacter();
    // Also used for the quest data that the character itself holds. No quest at all counts as
    // waiting.
    const auto isWaiting = [](const auto& quest) { return !quest || quest->eQuestState == QUESTSTATE_NONE; };
    // The character's own data tells the two cases apart. If it is waiting too, the quest was
    // about to be accepted and automatic play resumes. If it shows a quest already accepted while
    // the server's record says otherwise, the quest was abandoned, and automatic play ends.
    if (own && own->_currentBehaviour() == Behaviour::MainQuest && isWaiting(_mainQeust)) {
        if (_mainQeust && isWaiting(own->questdata))
            _mainQeust->QuestPlay();
        else
            own->SetCurrentBehaviour(Behaviour::Normal);
    }
    // Runs once after all records, as Route() does not refresh every window and leaves the badge
    // to its callers.
    Renew();
    ShowReward();
}

// ---- Records

void QuestManager::QuestUpdate(const _QUEST_DATA& quest)
{
    // The badge is computed from the stored quests, so the record has to be applied first.
    Route(quest);
    ShowReward();
}

// Chooses the update method by the type in the quest table, since the record itself carries no
// type. Does not update the reward badge; callers do that afterwards, once for a whole list.
void QuestManager::Route(const _QUEST_DATA& quest)
{
    const auto type = static_cast<eQUESTTYPE>(GetQuestType(quest.nQuestID));
    switch (type) {
    case QUESTTYPE_EPIC: return UpdateMainQuest(quest);
    case QUESTTYPE_ITEM:
    case QUESTTYPE_SECONDARY_MISSION: return UpdateSubQuest(quest);
    case QUESTTYPE_DAILY: return UpdateDailyQuest(quest);
    case QUESTTYPE_WEEKLY: return UpdateWeeklyQuest(quest);
    case QUESTTYPE_DAILY_REWARD:
    case QUESTTYPE_WEEKLY_REWARD:
    case QUESTTYPE_MAIN_REWARD:
    case QUESTTYPE_ZONE_REWARD: return UpdateClearQuest(quest, type);
    case QUESTTYPE_MUNPA: return UpdateGuildQuest(quest);
    // The three types share one list, and UpdateDungeonEnter() creates all of them as
    // QUESTTYPE_DUNGEON.
    case QUESTTYPE_DUNGEON:
    case QUESTTYPE_PARTY_DUNGEON:
    case QUESTTYPE_ARENA: return UpdateDungeonEnter(quest);
    case QUESTTYPE_SEASON_DAILY: return SeasonpassMng::instance()->UpdateDailyQuest(quest);
    case QUESTTYPE_SEASON_WEEKLY: return SeasonpassMng::instance()->UpdateWeeklyQuest(quest);
    case QUESTTYPE_EVENT: return UpdateEventQuest(quest);
    default: return;
    }
}

/// Updates the tracker's badge for available rewards.
void QuestManager::ShowReward() const { tracker()->QuestNewCheck(GetCurrentRewardCheck()); }

// ---- Quests with automatic play

void QuestManager::UpdateMainQuest(const _QUEST_DATA& quest)
{
    // Remembered now because GoOn() can change the state. QUESTSTATE_CANCEL stands for having no
    // quest yet, so that a first record in another state counts as a change and refreshes
    // everything below.
    const eQUESTSTATE before = _mainQeust ? _mainQeust->eQuestState : QUESTSTATE_CANCEL;
    if (_mainQeust) {
        GoOn(_mainQeust, quest);
        // Once set, the flag survives later records. It has to be taken from the record, because
        // GoOn() does not carry a completed state over to the quest.
        _mainQeustEndComplete = _mainQeustEndComplete || isLast(quest);
    } else {
        _mainQeust = makeQuest(quest, QUESTTYPE_EPIC);
        _mainQeustEndComplete = isLast(quest);
    }
    if (quest.eQuestState == before) return tracker()->UpdateMainItem();
    // The main quest's progress can move the NPCs of the event quest, so their ids are looked up
    // again.
    if (_eventQeust) findPeople(*_eventQeust);
    ShowQuestMark();
    ShowMainQuest();
}

/// Updates the main quest in the tracker, and the daily and weekly quests, which the main quest can unlock.
void QuestManager::ShowMainQuest()
{
    tracker()->UpdateMainItem();
    tracker()->UpdateDailyItem();
    tracker()->UpdateWeeklyItem();
}

void QuestManager::UpdateSubQuest(const _QUEST_DATA& quest)
{
    // A completed scroll quest must not be created anew from a late record. RemoveQuest() is what
    // clears the stored one.
    if (quest.eQuestState == QUESTSTATE_COMPLETE) return;
    if (!_subQeust) return AddSubQuest(quest);
    GoOn(_subQeust, quest);
    tracker()->UpdateSubItem();
}

void QuestManager::AddSubQuest(const _QUEST_DATA& quest)
{
    // The type comes from the table, as two types share this place. The quest is null if the table
    // lacks the id; the tracker is refreshed even then.
    _subQeust = makeQuest(quest, static_cast<eQUESTTYPE>(GetQuestType(quest.nQuestID)));
    tracker()->UpdateSubItem();
    if (_subQeust) _subQeust->SetQuickItem();
}

// Applies a record to the main or scroll quest and takes the next step of automatic play. A new
// state other than accepted or fulfilled has no effect here beyond the counts.
void QuestManager::GoOn(const Held<QuestInfo>& quest, const _QUEST_DATA& record)
{
    bool hunts = false;
    for (size_t i = 0; i < quest->clearCount.size(); ++i) {
        // Once a quest is accepted, a zero means that this count is not part of the update. If the
        // quest stands at 3 and 3 and the record says 0 and 4, the result is 3 and 4. Copying the
        // zero would wipe out progress.
        if (record.nCount[i] == 0 && quest->eQuestState != QUESTSTATE_NONE) continue; // unchanged
        quest->clearCount[i]._curValue = record.nCount[i];
        hunts = hunts || (quest->clearCount[i].isHunt() && !quest->clearCount[i].isDone());
    }
    if (record.eQuestState == quest->eQuestState) {
        // Without an updated hunt that is still unmet there is nothing to continue here. After the
        // last kill, the way to the reward begins with the record that brings the fulfilled state.
        if (!hunts) return;
        quest->UpdateCurValue();
        quest->QuestPlayAction({});
    } else if (record.eQuestState == QUESTSTATE_REGIST) {
        // The overload with an argument goes on to QuestPlayAction(); the one without would only
        // set the state.
        quest->ChangeResist({});
    } else if (record.eQuestState == QUESTSTATE_REWARD) {
        // The first condition stands for the whole quest. A quest that jumps from not accepted
        // straight to fulfilled has no kill for the player to watch, so it goes on without delay.
        const bool hasHunted = QClearCount{._type = quest->clearType}.isHunt() && quest->eQuestState != QUESTSTATE_NONE;
        if (!hasHunted)
            goOnToReward(*quest);
        else if (!std::exchange(quest->rewardComes, true)) {
            // Until the delay is over, the quest keeps its old state, so a repeated record gets
            // here again; rewardComes then keeps a second task from starting. The victory has to
            // be reported before the task starts, since the task waits for its scene to end.
            if (quest == _mainQeust) Victory::Won(quest->QuestID);
            startTask(RewardLater(quest));
        }
    }
}

/// Calls goOnToReward() for the quest after a short delay, and after the victory scene if there is one: the player should first
/// see the last monster die. Skips the call if the quest has been replaced or removed meanwhile.
Task QuestManager::RewardLater(Held<QuestInfo> quest)
{
    co_await Seconds(2);
    co_await Until([] { return !Victory::IsMoment(); });
    // Reset before the check below, so the flag does not stay set on a quest that has been
    // dropped.
    quest->rewardComes = false;
    // Compares the objects and not the ids: a quest that was abandoned and created again has the
    // same id but is another object, and must not be set as fulfilled.
    if (quest != _mainQeust && quest != _subQeust) co_return;
    quest->UpdateCurValue();
    goOnToReward(*quest);
    if (quest == _mainQeust) {
        // UpdateMainQuest() placed the mark while the quest still had its old state, above the NPC
        // with the offer. Now it belongs above the one with the reward.
        ShowQuestMark();
        tracker()->UpdateMainItem();
    }
    ShowReward();
}

/// Updates the quest mark above the NPC that offers the main quest or gives its reward.
void QuestManager::ShowQuestMark() const
{
    const auto entities = EntityMgr::instance();
    // Old marks go first, because the quest may now lead to another NPC, or be gone altogether.
    entities->HideExclamation();
    if (!_mainQeust) return;
    const bool isDone = _mainQeust->eQuestState == QUESTSTATE_REWARD;
    // The NPC may not be present in the current scene; then no mark is shown.
    if (const auto npc = entities->GetEntityFromNPC_ID(isDone ? _mainQeust->rewardTarget : _mainQeust->Target))
        npc->CheckExclamation();
}

// ---- Daily, weekly and guild quests

void QuestManager::UpdateDailyQuest(const _QUEST_DATA& quest)
{
    TakeOrAdd(_dailyQeust, quest, QUESTTYPE_DAILY, mostDaily);
    if (const auto quests = shownWindow<InterQuest>(NGType::Quest)) quests->DailyUpdateData();
    tracker()->UpdateDailyItem();
}

void QuestManager::UpdateWeeklyQuest(const _QUEST_DATA& quest)
{
    // There is room for one weekly quest, so a record with another id replaces it. The same id is
    // updated in place, which keeps references to the quest valid.
    if (!_weeklyQeust || _weeklyQeust->QuestID != quest.nQuestID) {
        _weeklyQeust = makeQuest(quest, QUESTTYPE_WEEKLY);
    } else if (take(*_weeklyQeust, quest) && quest.eQuestState == QUESTSTATE_REWARD) {
        // Reached only at the moment the quest becomes fulfilled, not on repeated records. Other
        // behaviour of the character, such as playing the main quest, continues.
        const auto own = ownCharacter();
        if (own && own->_currentBehaviour() == Behaviour::WeeklyQuest) own->SetCurrentBehaviour(Behaviour::Normal);
    }
    if (const auto quests = shownWindow<InterQuest>(NGType::Quest)) quests->WeeklySetData();
    tracker()->UpdateWeeklyItem();
}

void QuestManager::UpdateGuildQuest(const _QUEST_DATA& quest)
{
    TakeOrAdd(_guildQeust, quest, QUESTTYPE_MUNPA, anyNumber);
    ShowGuildQuests();
}

void QuestManager::ShowGuildQuests()
{
    // Either window, or its quest page, may not have been created yet, so each step is checked.
    // The tracker is updated in any case.
    const auto windows = NGUIManager::instance();
    const auto guild = windows->GetUI(NGType::Guild, false).as<InterGuild>();
    if (guild && guild->uiGuild && guild->uiGuild->quest) guild->uiGuild->quest->UpdateData();
    const auto manor = windows->GetUI(NGType::Manor, false).as<InterManor>();
    if (manor && manor->uiManor && manor->uiManor->_quest) manor->uiManor->_quest->UpdateData();
    tracker()->UpdateGuildItem();
}

// ---- Event quest

void QuestManager::UpdateEventQuest(const _QUEST_DATA& quest)
{
    if (quest.eQuestState == QUESTSTATE_CANCEL) return;
    // Only these two states can be applied in place, since take() ignores the others. For a
    // different quest or another state, such as completed, the quest is built anew from the
    // record.
    const bool isUnderWay = quest.eQuestState == QUESTSTATE_REGIST || quest.eQuestState == QUESTSTATE_REWARD;
    if (isUnderWay && _eventQeust && _eventQeust->QuestID == quest.nQuestID)
        take(*_eventQeust, quest);
    else
        _eventQeust = makeQuest(quest, QUESTTYPE_EVENT);
    ShowEventQuest();
}

/// Updates the event quest in the tracker, and the marks above the NPCs that offer the quest and give its reward.
void QuestManager::ShowEventQuest()
{
    tracker()->UpdateEventItem();
    // A mark may be missing. Without an event quest both marks are switched off, which is what
    // RemoveQuest() relies on when it calls this after dropping the quest.
    const auto show = [this](const Ref<GameObject>& mark, eQUESTSTATE state) {
        if (mark) mark->setActive(_eventQeust && _eventQeust->eQuestState == state);
    };
    show(_eventQuestFX, QUESTSTATE_NONE);
    show(_eventQuestRewardFX, QUESTSTATE_REWARD);
    if (!_eventQeust) return;
    for (const int32_t who : {_eventQeust->Target, _eventQeust->rewardTarget})
        if (const auto npc = EntityMgr::instance()->FindTblID(who).as<EntityNpc>()) npc->LoadEventQuestFx();
}

// ---- Running dungeons that the player can join

void QuestManager::UpdateDungeonEnter(const _QUEST_DATA& quest)
{
    const auto known = _dungeonEnter.Find(quest.nQuestID);
    if (quest.eQuestState == QUESTSTATE_CANCEL) {
        if (known) tracker()->deleteDungeonItem(quest.nQuestID);
        _dungeonEnter.Remove(quest.nQuestID);
    } else if (known) {
        // Set directly and not through take(), which would treat the first count as progress and
        // refuse some states. The zone can change with the record, so the texts are loaded again.
        known->eQuestState = quest.eQuestState;
        known->nZoneID = quest.nCount[0];
        known->UpdateTexts();
    } else if (const auto added = makeQuest(quest, QUESTTYPE_DUNGEON)) {
        _dungeonEnter.Add(added);
    }
    tracker()->UpdateDungeonItem();
}

void QuestManager::DeleteAllDungeonEnter()
{
    // The tracker's items are deleted by quest id, so this has to happen while the list still
    // knows the ids.
    for (const auto& quest : _dungeonEnter.All()) tracker()->deleteDungeonItem(quest->QuestID);
    _dungeonEnter.Clear();
}

// ---- Rewards for a number of quests

void QuestManager::UpdateClearQuest(const _QUEST_DATA& quest, eQUESTTYPE type)
{
    // An existing entry is left as it is here, so the comparison below still sees the former
    // state. The new record is stored only after that.
    const auto [known, isFirst] = _clearQeust.try_emplace(quest.nQuestID, quest);
    // True once per reward: when the first record is already fulfilled, or when the state turns to
    // fulfilled. A second fulfilled record in a row gives false, so the notification is not
    // repeated.
    const bool isDone =
        quest.eQuestState == QUESTSTATE_REWARD && (isFirst || known->second.eQuestState != QUESTSTATE_REWARD);
    known->second = quest;
    if (type == QUESTTYPE_ZONE_REWARD) {
        if (!isDone) return;
        _currentClearQuestID = quest.nQuestID;
        // If an earlier notification is still waiting for the loading screen, the new one replaces
        // it.
        zoneClear.stop();
        zoneClear = NGUIManager::instance()->startTask(NotifyZoneClear()); // ends when the player leaves the game
        return;
    }
    // The first record, typically from the login list, does not refresh single pages;
    // WaitEntityMyself() ends with Renew() for that.
    if (isFirst) return;
    if (const auto quests = NGUIManager::instance()->GetUI<InterQuest>(NGType::Quest, false)) {
        if (type == QUESTTYPE_MAIN_REWARD) quests->uiMainQuest->rewardItemSet();
        if (type == QUESTTYPE_WEEKLY_REWARD) quests->uiWeeklyQuest->rewardset();
        if (type == QUESTTYPE_DAILY_REWARD) quests->uiDailyQuest->UpdateData();
    }
    if (type == QUESTTYPE_MAIN_REWARD && quest.eQuestState == QUESTSTATE_REWARD)
        window<InterQuestResult>(NGType::QuestResult)->CheckNewContent(false);
}

/// Shows the reward for a completed zone of the story after the loading screen. Also after a login, if the player has not taken
/// this reward yet.
Task QuestManager::NotifyZoneClear()
{
    // Checked together, as the loading window can still be open when the scene itself is ready.
    co_await Until([] {
        const auto scenes = SceneChanger::Inst();
        return scenes->loadingDone && scenes->allDoneAfterLoading &&
               !NGUIManager::instance()->IsLoadedActive(NGType::Loading);
    });
    co_await UIMainQuest::ZoneClearNotify();
}

// ---- Abandoned and rewarded quests

void QuestManager::GiveUp(const _QUEST_DATA& quest)
{
    // Only the current main quest can be given up here; a record for another id changes nothing.
    if (!_mainQeust || _mainQeust->QuestID != quest.nQuestID) return;
    _mainQeust->eQuestState = QUESTSTATE_NONE; // other objects may still reference it
    // A new object, and not the old one reset, so that a RewardLater() still waiting for the old
    // quest finds that it is no longer current and stops.
    _mainQeust = makeQuest(quest, QUESTTYPE_EPIC);
    ShowQuestMark();
    ShowMainQuest();
    ShowReward();
}

void QuestManager::RemoveQuest(int32_t questID)
{
    // Marks the quest as completed before letting go of it, so that whoever still holds it does
    // not take it for an open one.
    const auto drop = [](Held<QuestInfo>& quest) {
        if (quest) quest->eQuestState = QUESTSTATE_COMPLETE; // the tracker may still reference it
        quest = nullptr;
    };
    switch (static_cast<eQUESTTYPE>(GetQuestType(questID))) {
    case QUESTTYPE_EPIC:
        if (!_mainQeust) return;
        // The row exists, since the type was read from it just above. A quest with a successor is
        // dropped, and the successor is created when its own record arrives.
        if (rowOf(questID)->dwQuestNextID != 0) {
            drop(_mainQeust);
            if (const auto own = ownCharacter()) own->SetCurrentBehaviour(Behaviour::Normal);
            return;
        }
        // The last quest stays stored as completed, so that MainRecord() still tells how far the
        // story has come. The date lets TakeWordsAfterTheEnd() work for the rest of the day.
        _mainQeust->eQuestState = QUESTSTATE_COMPLETE;
        _mainQeustEndComplete = true;
        storyEnd_ = GameData::Inst()->GetServerDateTimeNow().date();
        ShowQuestMark();
        return tracker()->UpdateMainItem();
    case QUESTTYPE_ITEM:
    case QUESTTYPE_SECONDARY_MISSION: drop(_subQeust); return tracker()->UpdateSubItem();
    case QUESTTYPE_DAILY: return _dailyQeust.Remove(questID);
    case QUESTTYPE_WEEKLY: return drop(_weeklyQeust);
    case QUESTTYPE_MUNPA: return _guildQeust.Remove(questID);
    case QUESTTYPE_DUNGEON:
    case QUESTTYPE_PARTY_DUNGEON:
    case QUESTTYPE_ARENA: return _dungeonEnter.Remove(questID);
    case QUESTTYPE_SEASON_DAILY:
    case QUESTTYPE_SEASON_WEEKLY: return SeasonpassMng::instance()->RemoveQuest(questID);
    case QUESTTYPE_EVENT: drop(_eventQeust); return ShowEventQuest();
    default: return;
    }
}

void QuestManager::SetQuestCount(int32_t count)
{
    GameData::Inst()->_UserData->nQuestCount[+QUESTCOUNT_ITEM] = count;
    tracker()->UpdateSubItem();
}

void QuestManager::Renew()
{
    tracker()->uiQuickQuest->UpdateQuickQuest();
    ShowGuildQuests();
    showOrMark<InterQuest>(NGType::Quest, [](InterQuest& quests) { quests.Renew(); });
}

// ---- Player actions

void QuestManager::ReqQuestRegist(int32_t questID, Callback<void(const _QUEST_DATA*)> done)
{
    // Return code 1 means success. The quests are updated before `done` runs, so the callback
    // already sees the new state. It gets null after a refusal, and is not called if a successful
    // reply concerns another quest.
    const auto onReply = [this, questID, done](const Held<_PACKET_RESPONSE_QUEST_REGIST>& reply) {
        if (reply->nReturnCode != 1) {
            done(nullptr);
        } else if (reply->QuestData.nQuestID == questID) {
            QuestUpdate(reply->QuestData);
            done(&reply->QuestData);
        }
        return reply->nReturnCode;
    };
    packets().Send_ReqQuestRegist({this, onReply}, questID);
}

void QuestManager::RunEventQuest(int32_t questID)
{
    if (!_eventQeust || _eventQeust->QuestID != questID) return;
    // The state is read again for the second test, so it reflects whatever the first action has
    // done.
    if (_eventQeust->eQuestState == QUESTSTATE_NONE) _eventQeust->ChangeEventResist({});
    if (_eventQeust->eQuestState == QUESTSTATE_REWARD) _eventQeust->ChangeEventReward({});
}

// ---- Queries

int32_t QuestManager::GetQuestType(int32_t questID)
{
    const _TABLE_Quest* const row = rowOf(questID);
    return row ? row->dwQuestType : 0;
}

_QUEST_DATA QuestManager::MainRecord() const
{
    // Without a main quest, callers get an empty record with id 0, which they pass on to Story as
    // the player's progress.
    if (!_mainQeust) return {};
    return {.nQuestID = _mainQeust->QuestID, .eQuestState = _mainQeust->eQuestState};
}

eQUESTSTATE QuestManager::GetQuestState(int32_t questID)
{
    const auto type = static_cast<eQUESTTYPE>(GetQuestType(questID));
    const bool isSub = type == QUESTTYPE_ITEM || type == QUESTTYPE_SECONDARY_MISSION;
    if (type == QUESTTYPE_EPIC) return Story(*TableManager::instance()).stateOf(questID, MainRecord());
    // Scroll quests are ordered by id, and only the current one is stored. If that is 205, then
    // 204 counts as completed and 206 as not begun. Without a current one, and for types other
    // than these and the main quests, the answer is QUESTSTATE_NONE.
    if (!isSub || !_subQeust || questID > _subQeust->QuestID) return QUESTSTATE_NONE;
    return questID < _subQeust->QuestID ? QUESTSTATE_COMPLETE : _subQeust->eQuestState;
}

bool QuestManager::IsClearQuest(int32_t questID)
{
    constexpr int32_t ofTreasures = 20; // these quests have only texts; the main quest that follows counts
    const _TABLE_Quest* row = rowOf(questID);
    // Follows the chain to the first quest of another type. The set of visited ids ends the loop
    // if the chain leads back to itself.
    for (std::set<int32_t> before; row && row->dwQuestType == ofTreasures && before.insert(questID).second;) {
        questID = row->dwQuestNextID;
        row = rowOf(questID);
    }
    return GetQuestType(questID) == +QUESTTYPE_EPIC && GetQuestState(questID) == QUESTSTATE_COMPLETE;
}

// Returns the NPC waiting with the main quest's reward, provided that all conditions are met and
// at least one of them was a hunt in a zone accepted by `isDungeon`; otherwise 0. The counts are
// tested rather than the fulfilled state.
int32_t QuestManager::AwaitingNpc(const std::function<bool(const _TABLE_ZONE&)>& isDungeon) const
{
    // The state can arrive a moment after the last count.
    if (!_mainQeust || _mainQeust->eQuestState == QUESTSTATE_NONE ||
        !std::ranges::all_of(_mainQeust->clearCount, &QClearCount::isDone))
        return 0;
    // A hunt target can have several positions; one in a matching zone is enough. Positions whose
    // zone is not in the table are ignored.
    const auto wasThere = [&](const QClearCount& task) { // also for a dungeon that is closed by now
        const auto tables = TableManager::instance();
        const auto homes = tables->Query("npcID1 = {0}", tables->mTablePosition, task._target);
        return task.isHunt() && std::ranges::any_of(homes, [&](const _TABLE_POSITION* home) {
                   const _TABLE_ZONE* const zone = tables->mTableZone.Find(home->nZone_Number);
                   return zone && isDungeon(*zone);
               });
    };
    return std::ranges::any_of(_mainQeust->clearCount, wasThere) ? _mainQeust->rewardTarget : 0;
}

bool QuestManager::HasJustTalked(const Ref<Entity>& person) const
{
    constexpr double seconds = 2;
    // Both the person and the time have to match. If the talk ended at 100, the answer is true at
    // 101.5 and false from 102 on.
    return person == lastSpeaker && Time::game() - lastTalkEnd < seconds;
}

std::string QuestManager::TakeWordsAfterTheEnd(int32_t person)
{
    // The server's date counts, not an elapsed time: if the story ended shortly before midnight,
    // the words are gone shortly after it.
    const bool isToday = storyEnd_ == GameData::Inst()->GetServerDateTimeNow().date();
    if (!isToday || !_mainQeustEndComplete || !_mainQeust || _mainQeust->rewardTarget != person) return "";
    // Clearing the date makes this work once; the next call returns an empty string. Asking for
    // another person does not use the words up.
    storyEnd_ = {};
    return rowOf(_mainQeust->QuestID)->szLastWords.text();
}

// Lists the lines of the offer, followed by those of the reward. The alternative offer for
// conditions already met is not included.
std::vector<uint32_t> QuestManager::TalksOf(const _TABLE_Quest& quest)
{
    auto talks = lines(quest.dwTalkStart_1, quest.dwTalkEnd_1);
    const auto reward = lines(quest.dwTalkStart_2, quest.dwTalkEnd_2);
    talks.insert(talks.end(), reward.begin(), reward.end());
    return talks;
}

bool QuestManager::GetCurrentRewardCheck() const
{
    // The main quest is tested with IsFulfilled() instead, since a delivery is done near its NPC
    // without a change of state. Scroll, guild and event quests do not light the badge.
    const auto waits = [](const auto& quest) { return quest && quest->eQuestState == QUESTSTATE_REWARD; };
    return (_mainQeust && _mainQeust->IsFulfilled()) || waits(_weeklyQeust) ||
           std::ranges::any_of(_dailyQeust.All(), waits) || std::ranges::any_of(_clearQeust, [](const auto& entry) {
               return entry.second.eQuestState == QUESTSTATE_REWARD;
           });
}

void QuestManager::UpdateNewCondition(int32_t kind)
{
    // Pairs each type with the flag it sets, so that a kind of 0 refreshes all four and any other
    // value only the matching one. An unlisted kind changes nothing.
    const std::pair<eQUESTTYPE, bool*> conditions[] = {{QUESTTYPE_ITEM, &_newSubCondition},
                                                       {QUESTTYPE_DAILY_REWARD, &_newDailyCondition},
                                                       {QUESTTYPE_WEEKLY_REWARD, &_newWeeklyCondition},
                                                       {QUESTTYPE_MAIN_REWARD, &_newMainCondition}};
    for (const auto& [type, isNew] : conditions)
        if (kind == 0 || kind == +type) *isNew = NewConditionItem(type);
}

bool QuestManager::NewConditionItem(eQUESTTYPE kind) const
{
    constexpr int32_t scrollLevel = 30;
    const auto own = ownCharacter();
    const auto& user = GameData::Inst()->_UserData;
    // Checked before CheckDailyCont() is called below, which uses the user data without a test of
    // its own.
    if (!own || !own->info || !user) return false;
    switch (kind) {
    case QUESTTYPE_ITEM:
        // All four have to hold: the level, uses left for today's count, no scroll quest in
        // progress, and a scroll among the items.
        return own->info->nLevel >= scrollLevel && user->nQuestCount[+QUESTCOUNT_ITEM] != 0 && !_subQeust &&
               !GetItemData_ItemTypes(*user, eITEMTYPE::ITEMTYPE_QUESTSCROLL).empty();
    case QUESTTYPE_DAILY_REWARD:
        return GameData::CheckContentLimit(InterQuest::DailyContent) && !CheckDailyCont() &&
               std::ranges::any_of(_dailyQeust.All(), [](const Held<QuestInfo>& quest) {
                   return quest->eQuestState == QUESTSTATE_NONE || quest->eQuestState == QUESTSTATE_REWARD;
               });
    case QUESTTYPE_WEEKLY_REWARD:
        // A reward that is ready counts even with no weekly quests left; a quest not yet accepted
        // counts only if the remaining number is not 0.
        return _weeklyQeust && GameData::CheckContentLimit(InterQuest::WeeklyContent) &&
               (_weeklyQeust->eQuestState == QUESTSTATE_REWARD ||
                (_weeklyQeust->eQuestState == QUESTSTATE_NONE && user->nQuestCount[+QUESTCOUNT_WEEKLY] != 0));
    case QUESTTYPE_MAIN_REWARD:
        // The map also holds daily, weekly and zone rewards, so the type is checked for each
        // entry.
        return std::ranges::any_of(_clearQeust, [](const auto& entry) {
            return entry.second.eQuestState == QUESTSTATE_REWARD && GetQuestType(entry.first) == +QUESTTYPE_MAIN_REWARD;
        });
    default: return false;
    }
}

/// Whether the daily quests under way use up the rest of today's limit. Fulfilled quests with an unclaimed reward do not count.
bool QuestManager::CheckDailyCont() const
{
    const auto underWay =
        std::ranges::count(_dailyQeust.All(), QUESTSTATE_REGIST, [](const auto& quest) { return quest->eQuestState; });
    // With 3 left and 2 under way, 1 remains and the result is false; with 3 under way nothing
    // remains and it is true.
    return GameData::Inst()->_UserData->nQuestCount[+QUESTCOUNT_DAILY] - underWay < 1;
}

void QuestManager::UpdateLanguage()
{
    // Any of these can be null. The rewards in _clearQeust are plain records without texts, so
    // they need no update.
    for (const auto& quest : {_mainQeust, _subQeust, _weeklyQeust, _eventQeust})
        if (quest) quest->UpdateTexts();
    for (const QuestMap* quests : {&_dailyQeust, &_guildQeust, &_dungeonEnter})
        for (const auto& quest : quests->All()) quest->UpdateTexts();
    SeasonpassMng::instance()->UpdateLanguage();
}

// ---- Notifications from the server

RECV(_PACKET_BROADCAST_QUEST_UPDATE)
{
    // The quests are updated first, so they already hold the new record when the activity window
    // handles it.
    QuestManager::instance()->QuestUpdate(data->QuestData);
    if (const auto activity = window<InterActivity>(NGType::Activity)) activity->UpdateQuest(data->QuestData);
    return 0;
}

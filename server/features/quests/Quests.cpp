#include "server/features/quests/Quests.h"

#include "engine/Random.h"
#include "engine/Time.h"
#include "net/protocol/packets/Events.h"
#include "net/protocol/packets/Quests.h"
#include "net/protocol/packets/World.h"
#include "player/Dates.h"
#include "server/features/arena/SingleArena.h"
#include "server/features/arena/TeamArena.h"
#include "server/features/events/Attendance.h"
#include "server/features/events/Events.h"
#include "server/features/events/SeasonPass.h"
#include "server/features/growth/Achievements.h"
#include "server/features/guild/Guilds.h"
#include "server/features/guild/Manors.h"
#include "server/GameService.h"
#include "server/player/Periods.h"
#include "server/SharedState.h"
#include "server/world/Dungeons.h"
#include "server/world/Tower.h"
#include "server/world/Zone.h"
#include "tables/rows/CreatureRows.h"
#include "tables/rows/ItemRows.h"
#include "tables/rows/QuestRows.h"
#include "tables/rows/ZoneRows.h"
#include "tables/Story.h"

#include <algorithm>
#include <limits>

namespace server
{
using enum eQUESTTYPE;
using enum eQUESTSTATE;
using enum eQUESTTRIGGER;
using enum eQUESTCOUNT;

namespace
{
/// Types of quests that players neither accept nor cancel.
constexpr std::array thereByThemselves{QUESTTYPE_DAILY_REWARD, QUESTTYPE_WEEKLY_REWARD, QUESTTYPE_MAIN_REWARD,
                                       QUESTTYPE_ZONE_REWARD,  QUESTTYPE_DAILY_POINT,   QUESTTYPE_DAILY_POINT_REWARD,
                                       QUESTTYPE_SEASON_DAILY, QUESTTYPE_SEASON_WEEKLY};

int32_t skillsKnown(const _USER_DATA& record)
{
    const auto known = [](const auto& skills, auto id) {
        return static_cast<int32_t>(std::ranges::count_if(skills, [id](const auto& skill) { return skill.*id != 0; }));
    };
    return known(record.SkillData, &_SKILL_DATA::nSkillID) + known(record.PassiveData, &_PASSIVE_DATA::nPassiveID);
}

/// Quest trigger for which story quests also count progress from before they were accepted, as known from the player's record.
struct Remembered
{
    eQUESTTRIGGER what;
    int32_t (*timesDone)(Player& player, int32_t value);
};

/// Returns the number of daily quests whose rewards were claimed today.
int32_t dailyQuestsOfToday(const Player& player)
{
    return Quests::dailyQuests - player.record.nQuestCount[+QUESTCOUNT_DAILY];
}

constexpr Remembered remembered[] = {
    {QUESTTRIGGER_KILL_MONSTER_ID, [](Player& player, int32_t creature) { return Tower(player).defeated(creature); }},
    {QUESTTRIGGER_CLEAR_DUNGEON_ENDLESS, [](Player& player, int32_t) { return Tower(player).floorsCleared(); }},
    {QUESTTRIGGER_CLEAR_QUEST_TYPE,
     [](Player& player, int32_t type) { return type == +QUESTTYPE_DAILY ? dailyQuestsOfToday(player) : 0; }},
    {QUESTTRIGGER_GRADEUP, [](Player& player, int32_t) { return player.point(ePOINT::GRADE) - 1; }},
    {QUESTTRIGGER_LEARN_SKILL, [](Player& player, int32_t) { return skillsKnown(player.record); }},
    {QUESTTRIGGER_ITEM_ENCHANT, [](Player& player, int32_t) { return player.record.HonorData.nEnchantcount; }}};

/// Sets the date. False if it is unchanged.
bool moveTo(_DATETIME& date, DateTime day)
{
    const int32_t before = date.nDate;
    SetDateTime(date, day);
    return date.nDate != before;
}
} // namespace

std::span<_QUEST_DATA> Quests::places(eQUESTTYPE type) const
{
    const auto from = [this](eQUESTSLOT first, size_t count) {
        return std::span(player_.record.QuestData).subspan(+first, count);
    };
    switch (type) {
    case QUESTTYPE_EPIC: return from(eQUESTSLOT::QUESTSLOT_EPIC, 1);
    case QUESTTYPE_ITEM:
    case QUESTTYPE_SECONDARY_MISSION: return from(eQUESTSLOT::QUESTSLOT_ITEM, 1);
    case QUESTTYPE_DAILY: return from(eQUESTSLOT::QUESTSLOT_DAILY_1, 3);
    case QUESTTYPE_WEEKLY: return from(eQUESTSLOT::QUESTSLOT_WEEKLY, 1);
    case QUESTTYPE_DAILY_REWARD: return from(eQUESTSLOT::QUESTSLOT_DAILY_CLEAR_1, 2);
    case QUESTTYPE_WEEKLY_REWARD: return from(eQUESTSLOT::QUESTSLOT_WEEKLY_CLEAR_1, 7);
    case QUESTTYPE_MAIN_REWARD: return from(eQUESTSLOT::QUESTSLOT_MAIN_CLEAR, 31);
    case QUESTTYPE_ZONE_REWARD: return from(eQUESTSLOT::QUESTSLOT_ZONE_CLEAR, 1);
    case QUESTTYPE_EVENT: return from(eQUESTSLOT::QUESTSLOT_EVNET, 1);
    case QUESTTYPE_DAILY_POINT: return from(eQUESTSLOT::QUESTSLOT_DAILY_POINT_1, 26);
    case QUESTTYPE_DAILY_POINT_REWARD: return from(eQUESTSLOT::QUESTSLOT_DAILY_POINT_REWARD_1, 5);
    case QUESTTYPE_MUNPA: return from(eQUESTSLOT::QUESTSLOT_MUNPA_1, 3);
    case QUESTTYPE_SEASON_DAILY: return from(eQUESTSLOT::QUESTSLOT_SEASON_DAILY_1, 5);
    case QUESTTYPE_SEASON_WEEKLY: return from(eQUESTSLOT::QUESTSLOT_SEASON_WEEKLY_1, 3);
    default: return {};
    }
}

int32_t& Quests::left(eQUESTCOUNT kind) const { return player_.record.nQuestCount[+kind]; }

_QUEST_DATA& Quests::find(int32_t questID) const
{
    const auto found = std::ranges::find(player_.record.QuestData, questID, &_QUEST_DATA::nQuestID);
    if (questID == 0 || found == player_.record.QuestData.end() || !rowOf(*found))
        throw Refusal{ErrorCode::ERROR_CHANGED}; // replaced by the daily reset
    return *found;
}

const _TABLE_Quest* Quests::rowOf(const _QUEST_DATA& quest) const
{
    return quest.nQuestID ? player_.service.tables.mTableQuest.Find(quest.nQuestID) : nullptr;
}

std::vector<const _TABLE_Quest*> Quests::rows(eQUESTTYPE type) const
{
    auto rows = player_.service.tables.mTableQuest.Values();
    std::erase_if(rows, [type](const _TABLE_Quest* row) { return row->dwQuestType != +type; });
    return rows;
}

void Quests::tell(const _QUEST_DATA& quest) const { player_.send(_PACKET_BROADCAST_QUEST_UPDATE{.QuestData = quest}); }

// ---- New quests

void Quests::renew()
{
    auto& dates = player_.record.DateTime;
    const DateTime now = player_.service.now(), today = now.date();
    const bool isNewDay = moveTo(dates[+eDATETIME::DATETIME_DAILY], today);
    if (isNewDay) startDay();
    if (moveTo(dates[+eDATETIME::DATETIME_WEEKLY], today - TimeSpan::days(today.dayOfWeek()))) startWeek();
    SeasonPass(player_).renew(); // after the daily reset, which pays rewards for the previous season

    renewStory();
    renewOffer();
    for (const eQUESTTYPE type : {QUESTTYPE_DAILY, QUESTTYPE_WEEKLY, QUESTTYPE_EVENT})
        for (_QUEST_DATA& place : places(type))
            if (!rowOf(place)) tell(place = another(type));
    renewGuildQuests();
    goOnToday();
    finishChanged();
    // Rewards are listed before they are due.
    for (const eQUESTTYPE type : thereByThemselves)
        for (const _TABLE_Quest* row : rows(type)) {
            const auto all = places(type);
            const auto free = std::ranges::find_if(all, [this](const _QUEST_DATA& place) { return !rowOf(place); });
            if (type == QUESTTYPE_ZONE_REWARD || free == all.end()) break;
            if (std::ranges::count(all, row->dwID, &_QUEST_DATA::nQuestID) == 0)
                tell(*free = {.nQuestID = row->dwID, .eQuestState = QUESTSTATE_REGIST});
        }
    for (_QUEST_DATA& zone : places(QUESTTYPE_ZONE_REWARD)) // in sequence; the host may have added zones
        if (zone.eQuestState == QUESTSTATE_COMPLETE || !rowOf(zone))
            if (const _QUEST_DATA next = zoneRewardAfter(zone.nQuestID); rowOf(next)) tell(zone = next);
    Events(player_).renew();
    checkRewards();

    const auto daily = places(QUESTTYPE_DAILY);
    for (size_t i = 0; i < daily.size(); ++i) {
        const _DATETIME& end = dates.at(+eDATETIME::DATETIME_DAILY_QUEST_1 + i);
        if (daily[i].eQuestState != QUESTSTATE_REGIST || end.nDate == 0 ||
            goesOn(now, GetDateTime(end), TimeSpan::minutes(rowOf(daily[i])->dwAutoClearTime)))
            continue;
        fill(daily[i]);
        tell(daily[i]);
    }
    if (!isNewDay) return;
    tellDay();
    count(QUESTTRIGGER_ATTEND, 0);
}

/// Updates the current story quest. The host may have changed the story since the last visit.
void Quests::renewStory()
{
    _QUEST_DATA& quest = main();
    if (const _TABLE_Quest* const row = rowOf(quest)) {
        if (quest.eQuestState == QUESTSTATE_COMPLETE)
            if (const _QUEST_DATA next = storyAfter(*row); rowOf(next)) quest = next;
        if (quest.eQuestState != QUESTSTATE_REGIST) return;
        recall(quest);
        if (quest.eQuestState == QUESTSTATE_REWARD) tell(quest);
        return;
    }
    // Without a known quest, continue after the quests of all zones whose rewards were claimed, or at the start.
    const Story story(player_.service.tables);
    const auto& quests = story.quests();
    const auto isEarned = [this](const _QUEST_DATA& reward) {
        const _TABLE_Quest* const row = reward.eQuestState == QUESTSTATE_REGIST ? nullptr : rowOf(reward);
        return row && isDue(*row);
    };
    ptrdiff_t most = 0;
    size_t done = 0;
    for (size_t i = 0; i < quests.size(); ++i) {
        quest = {.nQuestID = quests[i]->dwID, .eQuestState = QUESTSTATE_COMPLETE};
        const auto earned = std::ranges::count_if(places(QUESTTYPE_MAIN_REWARD), isEarned) +
                            std::ranges::count_if(places(QUESTTYPE_ZONE_REWARD), isEarned);
        if (earned <= most) continue;
        most = earned;
        done = i + 1;
    }
    if (done < quests.size()) quest = {.nQuestID = quests[done]->dwID};
}

_QUEST_DATA Quests::offer(int32_t questID) const
{
    const _QUEST_DATA quest{.nQuestID = questID};
    if (!rowOf(quest)) return quest;
    _QUEST_DATA known = quest;
    recall(known);
    return known.eQuestState == QUESTSTATE_REWARD ? _QUEST_DATA{.nQuestID = questID, .nCount = known.nCount} : quest;
}

_QUEST_DATA Quests::takeUp(const _QUEST_DATA& quest) const
{
    auto& lost = player_.service.sharedState->lostThings;
    const auto left = std::ranges::find_if(lost, [&](const LostThing& thing) {
        return thing.owner == player_.record.dwPlayerID && thing.quest.nQuestID == quest.nQuestID;
    });
    if (quest.nQuestID == 0 || left == lost.end()) return quest;
    const _QUEST_DATA record = left->quest;
    lost.erase(left);
    return record;
}

_QUEST_DATA Quests::storyAfter(const _TABLE_Quest& row) const
{
    const _QUEST_DATA next = takeUp(offer(row.dwQuestNextID));
    if (next.eQuestState != QUESTSTATE_COMPLETE) return next;
    const _QUEST_DATA further = storyAfter(*rowOf(next));
    return rowOf(further) ? further : next;
}

void Quests::renewOffer()
{
    _QUEST_DATA& quest = main();
    if (quest.eQuestState != QUESTSTATE_NONE || !rowOf(quest)) return;
    const auto before = std::exchange(quest, offer(quest.nQuestID)).nCount;
    if (quest.nCount != before) tell(quest);
}

void Quests::recall(_QUEST_DATA& quest) const
{
    const auto& missions = rowOf(quest)->QuestMission;
    bool isMore = false;
    for (size_t i = 0; i < quest.nCount.size(); ++i) {
        const int32_t done = std::min(doneBefore(missions[i]), missions[i]._dwClearCount);
        isMore = isMore || done > quest.nCount[i];
        quest.nCount[i] = std::max(quest.nCount[i], done);
    }
    if (isMore) checkDone(quest);
}

int32_t Quests::doneBefore(const _TABLE_Quest::_Mission& mission) const
{
    const auto* const found =
        std::ranges::find(remembered, mission._dwClearType, [](const auto& one) { return +one.what; });
    return found == std::end(remembered) ? 0 : found->timesDone(player_, mission._dwValue);
}

void Quests::renewGuildQuests()
{
    const bool isMember = player_.record.MunpaData.dwMunpaID != 0 &&
                          player_.record.MunpaMemberData.eMunpaGrade >= eMUNPAGRADE::eMUNPAGRADE_NORMAL;
    for (_QUEST_DATA& place : places(QUESTTYPE_MUNPA))
        if (!isMember)
            place = {};
        else if (!rowOf(place))
            tell(place = another(QUESTTYPE_MUNPA));
}

void Quests::startDay()
{
    ++player_.record.HonorData.nAttendcount;
    // In this order: points from tasks make further rewards due.
    for (const eQUESTTYPE type :
         {QUESTTYPE_SEASON_DAILY, QUESTTYPE_DAILY_POINT, QUESTTYPE_DAILY_POINT_REWARD, QUESTTYPE_DAILY_REWARD})
        beginAgain(type);
    left(QUESTCOUNT_DAILY) = dailyQuests;
    left(QUESTCOUNT_ITEM) = scrolls;
    left(QUESTCOUNT_ITEM_RESET) = 0;
    left(QUESTCOUNT_MUNPA) = guildQuests;
    left(QUESTCOUNT_MUNPA_REFRESH) = 0;
    left(QUESTCOUNT_DAILY_POINT) = 0;
    left(QUESTCOUNT_RESERVE_10) = 0; // gifts from villagers
    player_.point(ePOINT::PLAYTIME) = 0;
    player_.record.nLimitDonate = {};
    for (_QUEST_DATA& quest : places(QUESTTYPE_EVENT))
        if (quest.eQuestState == QUESTSTATE_COMPLETE) quest = {}; // unfinished ones continue
    Dungeons(player_).startDay();
    Events(player_).startDay();
    Attendance(player_).startDay();
    startTeamDay(player_);
    SingleArena::startDay(player_);
    player_.endTitles();
}

void Quests::tellDay() const
{
    const _USER_DATA& record = player_.record;
    player_.send(_PACKET_BROADCAST_DAILY_INFO{.ShopData = record.ShopData,
                                              .DateTime = record.DateTime,
                                              .AttendData = record.AttendData,
                                              .ArenaData = record.ArenaData,
                                              .DungeonData = record.DungeonData});
}

void Quests::startWeek()
{
    for (const eQUESTTYPE type : {QUESTTYPE_SEASON_WEEKLY, QUESTTYPE_WEEKLY_REWARD}) beginAgain(type);
    left(QUESTCOUNT_WEEKLY) = left(QUESTCOUNT_WEEKLY_TOTAL) = weeklyQuests;
}

void Quests::beginAgain(eQUESTTYPE type)
{
    for (_QUEST_DATA& quest : places(type)) {
        if (quest.eQuestState == QUESTSTATE_REWARD && rowOf(quest))
            Guard("a reward that was not taken", [&] { reward(quest.nQuestID, payOutLate); });
        quest = {};
    }
}

_QUEST_DATA Quests::another(eQUESTTYPE type) const
{
    auto all = rows(type);
    const auto isTaken = [&](const _TABLE_Quest* row) {
        return std::ranges::find(places(type), row->dwID, &_QUEST_DATA::nQuestID) != places(type).end();
    };
    const auto isTooHard = [&](const _TABLE_Quest* row) { return row->dwQuestLevel > player_.point(ePOINT::LEVEL); };
    if (std::ranges::count_if(all, isTaken) < std::ssize(all)) std::erase_if(all, isTaken);
    if (all.empty()) return {};
    if (std::ranges::all_of(all, isTooHard))
        return {.nQuestID = std::ranges::min(all, {}, &_TABLE_Quest::dwQuestLevel)->dwID};
    std::erase_if(all, isTooHard);
    return {.nQuestID = all[Random::range(0, static_cast<int32_t>(all.size()))]->dwID};
}

// ---- Progress

/// Returns the triggers and values that killing or gathering this creature fulfils.
static std::vector<std::pair<eQUESTTRIGGER, int32_t>> goalsMetBy(const _TABLE_CREATURE& creature)
{
    if (creature.dwType == eCREATURETYPE::COLLECT) return {{QUESTTRIGGER_KILL_MONSTER_ID, creature.dwID}};
    return {{QUESTTRIGGER_KILL_MONSTER_ID, creature.dwID},
            {QUESTTRIGGER_KILL_MONSTER_ALL, 0},
            {QUESTTRIGGER_KILL_MONSTER_GRADE, creature.dwGrade},
            {QUESTTRIGGER_KILL_MONSTER_GROUP, creature.dwCreatureGroup}};
}

void Quests::defeated(const _TABLE_CREATURE& creature)
{
    for (const auto& [what, value] : goalsMetBy(creature)) count(what, value);
}

void Quests::helped(const _TABLE_CREATURE& creature)
{
    for (const auto& [what, value] : goalsMetBy(creature)) goOn(what, value);
}

void Quests::countSeconds(GameService& service)
{
    for (Player* player : service.online()) {
        const int32_t seconds = static_cast<int32_t>(Time::real() - player->countedUntil);
        if (seconds < 1) continue;
        player->countedUntil += seconds;
        player->point(ePOINT::PLAYTIME) += seconds;
        Quests(*player).count(QUESTTRIGGER_PLAYTIME, 0, seconds);
        Attendance(*player).played();
    }
}

/// Returns the total in `honor` that this trigger increases, such as the dungeon count. Null if it increases none.
static int32_t* totalOf(eQUESTTRIGGER what, _HONOR_DATA& honor)
{
    switch (what) {
    case QUESTTRIGGER_CLEAR_QUEST_ID: return &honor.nQuestcount;
    case QUESTTRIGGER_COLLECT_ITEM_ID: return &honor.nCollectcount;
    case QUESTTRIGGER_ITEM_ENCHANT: return &honor.nEnchantcount;
    case QUESTTRIGGER_CLEAR_DUNGEON_SCHEDULE:
    case QUESTTRIGGER_CLEAR_DUNGEON_EXP:
    case QUESTTRIGGER_CLEAR_DUNGEON_GOLD:
    case QUESTTRIGGER_CLEAR_DUNGEON_ENDLESS:
    case QUESTTRIGGER_CLEAR_PARTY_DUNGEON:
    case QUESTTRIGGER_CLEAR_PARTY_RAID_DUNGEON:
    case QUESTTRIGGER_CLEAR_PARTY_DEFENCE_DUNGEON:
    case QUESTTRIGGER_CLEAR_PARTY_OFFENCE_DUNGEON: return &honor.nDungeoncount;
    default: return nullptr;
    }
}

void Quests::count(eQUESTTRIGGER what, int32_t value, int32_t times)
{
    if (what == eQUESTTRIGGER::QUESTTRIGGER_NONE) return; // reward quests are checked by checkRewards()
    if (int32_t* const total = totalOf(what, player_.record.HonorData)) *total += times;
    // Achievements and events use the same triggers.
    Achievements(player_).count(what, value, times);
    Events(player_).count(what, value, times);
    goOn(what, value, times);
    if (std::ranges::count(remembered, what, &Remembered::what) > 0) renewOffer();
}

void Quests::goOn(eQUESTTRIGGER what, int32_t value, int32_t times)
{
    for (_QUEST_DATA& quest : player_.record.QuestData) {
        const _TABLE_Quest* const row = quest.eQuestState == QUESTSTATE_REGIST ? rowOf(quest) : nullptr;
        if (!row) continue;
        bool changed = false;
        for (size_t i = 0; i < quest.nCount.size(); ++i) {
            const auto& mission = row->QuestMission[i];
            if (mission._dwClearType != +what || mission._dwValue != value || quest.nCount[i] >= mission._dwClearCount)
                continue;
            quest.nCount[i] = std::min(quest.nCount[i] + times, mission._dwClearCount);
            changed = true;
        }
        if (!changed) continue;
        checkDone(quest);
        tell(quest);
    }
}

void Quests::checkDone(_QUEST_DATA& quest) const
{
    const auto& missions = rowOf(quest)->QuestMission;
    for (size_t i = 0; i < quest.nCount.size(); ++i)
        if (missions[i]._dwClearType != 0 && quest.nCount[i] < missions[i]._dwClearCount) return;
    quest.eQuestState = QUESTSTATE_REWARD;
}

/// Completes all missions of the quest.
void Quests::fill(_QUEST_DATA& quest)
{
    const auto& missions = rowOf(quest)->QuestMission;
    for (size_t i = 0; i < quest.nCount.size(); ++i) quest.nCount[i] = missions[i]._dwClearCount;
    quest.eQuestState = QUESTSTATE_REWARD;
}

bool Quests::finds(const _TABLE_POSITION& place) const
{
    if (place.dwReqQuest == 0 && place.dwMovesTo == 0) return true; // most spawn points
    return Story(player_.service.tables).whereIs(place, main()) == &place;
}

_QUEST_DATA Quests::zoneRewardAfter(int32_t questID) const
{
    const auto all = Story(player_.service.tables).zoneRewards();
    auto next = std::ranges::find(all, questID, &_TABLE_Quest::dwID);
    if (next != all.end())
        ++next;
    else // no reward yet, or its quest was removed
        next = std::ranges::find_if(all, [&](const _TABLE_Quest* reward) { return questID == 0 || !isDue(*reward); });
    if (next == all.end()) return {};
    const _QUEST_DATA reward = takeUp({.nQuestID = (*next)->dwID, .eQuestState = QUESTSTATE_REGIST});
    if (reward.eQuestState != QUESTSTATE_COMPLETE) return reward;
    const _QUEST_DATA further = zoneRewardAfter(reward.nQuestID);
    return rowOf(further) ? further : reward;
}

/// Returns the number of completed zones in the chapter. `zone`: counts only this one; 0: all. A zone is completed with its
/// last quest, which has dwZoneCheck.
int32_t Quests::zonesDone(int32_t chapter, int32_t zone) const
{
    const Story story(player_.service.tables);
    return static_cast<int32_t>(std::ranges::count_if(story.quests(), [&](const _TABLE_Quest* row) {
        return row->dwZoneCheck != 0 && row->dwMainQuestGroup == chapter &&
               (zone == 0 || row->dwZoneQuestGroup == zone) && story.stateOf(row->dwID, main()) == QUESTSTATE_COMPLETE;
    }));
}

bool Quests::isDue(const _TABLE_Quest& reward) const
{
    const int32_t goal = reward.QuestMission[0]._dwClearCount;
    switch (static_cast<eQUESTTYPE>(reward.dwQuestType)) {
    case QUESTTYPE_DAILY_POINT_REWARD: return left(QUESTCOUNT_DAILY_POINT) >= goal;
    case QUESTTYPE_DAILY_REWARD: return dailyQuestsOfToday(player_) >= goal;
    case QUESTTYPE_WEEKLY_REWARD: return weeklyQuests - left(QUESTCOUNT_WEEKLY_TOTAL) >= goal;
    case QUESTTYPE_MAIN_REWARD: return zonesDone(reward.dwMainQuestGroup) >= goal;
    case QUESTTYPE_ZONE_REWARD: return zonesDone(reward.dwMainQuestGroup, reward.dwZoneQuestGroup) > 0;
    default: return false;
    }
}

void Quests::checkRewards()
{
    for (_QUEST_DATA& quest : player_.record.QuestData) {
        const _TABLE_Quest* const row = quest.eQuestState == QUESTSTATE_REGIST ? rowOf(quest) : nullptr;
        if (!row || !isDue(*row)) continue;
        quest.eQuestState = QUESTSTATE_REWARD;
        tell(quest);
    }
}

// ---- Requests of the player

_QUEST_DATA Quests::accept(int32_t questID)
{
    _QUEST_DATA& quest = find(questID);
    const _TABLE_Quest& row = *rowOf(quest);
    const auto type = static_cast<eQUESTTYPE>(row.dwQuestType);
    if (quest.eQuestState != QUESTSTATE_NONE) throw Refusal{ErrorCode::ERROR_CHANGED};
    if (player_.point(ePOINT::LEVEL) < row.dwQuestLevel) throw Refusal{ErrorCode::ERROR_INVALID_LEVEL};
    const auto accepted = std::ranges::count_if(
        places(type), [](const _QUEST_DATA& other) { return other.eQuestState != QUESTSTATE_NONE; });
    const int32_t keeper = player_.record.AgitData.nQuestNpcID; // the manor's NPC for quests
    const int32_t atOnce = keeper == 1003 ? 3 : keeper == 1002 ? 2 : 1;
    if ((type == QUESTTYPE_DAILY && left(QUESTCOUNT_DAILY) <= accepted) ||
        (type == QUESTTYPE_MUNPA && left(QUESTCOUNT_MUNPA) <= accepted) ||
        (type == QUESTTYPE_WEEKLY && left(QUESTCOUNT_WEEKLY) < 1))
        throw Refusal{ErrorCode::ERROR_MAX_ROULETTE};
    if (type == QUESTTYPE_MUNPA && atOnce <= accepted) throw Refusal{ErrorCode::ERROR_MUNPA_AGIT_NOT_ADMIN};

    quest = {.nQuestID = questID, .eQuestState = QUESTSTATE_REGIST};
    if (type == QUESTTYPE_EPIC) {
        recall(quest);
        if (isOverToday(quest)) fill(quest);
        if (quest.eQuestState == QUESTSTATE_REWARD) return quest;
    }
    const _QUEST_DATA reply = quest;
    if (type == QUESTTYPE_DAILY) setEnd(quest, row);
    // Accepting the quest completes missions to talk, for which clients send nothing else.
    for (size_t i = 0; i < quest.nCount.size(); ++i)
        if (row.QuestMission[i]._dwClearType == +QUESTTRIGGER_TALK) quest.nCount[i] = row.QuestMission[i]._dwClearCount;
    checkDone(quest);
    if (quest.eQuestState == QUESTSTATE_REWARD) tell(quest);
    return reply;
}

void Quests::goOnToday()
{
    _QUEST_DATA& quest = main();
    if (quest.eQuestState != QUESTSTATE_REGIST || !rowOf(quest) || !isOverToday(quest)) return;
    fill(quest);
    tell(quest);
}

/// Completes quests that need no more progress, as after a change of the tables.
void Quests::finishChanged()
{
    for (_QUEST_DATA& quest : player_.record.QuestData) {
        const _TABLE_Quest* const row = quest.eQuestState == QUESTSTATE_REGIST ? rowOf(quest) : nullptr;
        if (!row || row->QuestMission[0]._dwClearType == 0) continue; // see checkRewards()
        checkDone(quest);
        if (quest.eQuestState == QUESTSTATE_REWARD) tell(quest);
    }
}

/// Whether any mission of the quest still needs more progress than leftToday() permits.
bool Quests::isOverToday(const _QUEST_DATA& quest) const
{
    const auto& missions = rowOf(quest)->QuestMission;
    for (size_t i = 0; i < quest.nCount.size(); ++i)
        if (missions[i]._dwClearCount - quest.nCount[i] > leftToday(missions[i])) return true;
    return false;
}

int32_t Quests::leftToday(const _TABLE_Quest::_Mission& mission) const
{
    constexpr int32_t noLimit = std::numeric_limits<int32_t>::max();
    auto& tables = player_.service.tables;
    if (mission._dwClearType == +QUESTTRIGGER_CLEAR_QUEST_TYPE)
        return mission._dwValue == +QUESTTYPE_DAILY ? left(QUESTCOUNT_DAILY) : noLimit;
    if (mission._dwClearType != +QUESTTRIGGER_KILL_MONSTER_ID) return noLimit;
    int32_t most = 0;
    const auto places = tables.Query("npcID1 = {0}", tables.mTablePosition, mission._dwValue);
    for (const _TABLE_POSITION* place : places) {
        const _TABLE_ZONE* const zone = tables.mTableZone.Find(place->nZone_Number);
        if (zone && zone->dwZoneType == eZONETYPE::ZONETYPE_COLLECT_DUNGEON)
            most = std::max(most, Dungeons(player_).left(*zone));
        else if (!zone || !Dungeons(player_).isUsedUp(*zone))
            return noLimit;
    }
    return places.empty() ? noLimit : most;
}

/// Sets the time at which a daily quest completes itself.
void Quests::setEnd(const _QUEST_DATA& dailyQuest, const _TABLE_Quest& row)
{
    auto& dates = player_.record.DateTime;
    const auto place = static_cast<size_t>(&dailyQuest - places(QUESTTYPE_DAILY).data());
    _DATETIME& end = dates.at(+eDATETIME::DATETIME_DAILY_QUEST_1 + place);
    end = {};
    if (row.dwAutoClearTime > 0) SetDateTime(end, player_.service.now() + TimeSpan::minutes(row.dwAutoClearTime));
    player_.send(_PACKET_BROADCAST_DATETIME_UPDATE{.DateTime = dates});
    tell(dailyQuest); // clients show the time with the quest
}

std::vector<Reward> Quests::rewardsOf(const _TABLE_Quest& quest) const
{
    const _CREATURE_PC self = player_.creature();
    const auto type = static_cast<eQUESTTYPE>(quest.dwQuestType);
    const bool isOfSeason = type == QUESTTYPE_SEASON_DAILY || type == QUESTTYPE_SEASON_WEEKLY;
    std::vector<Reward> rewards;
    for (const auto& reward : quest.Reward) {
        const _TABLE_QuestReward* const row = player_.service.tables.mTableQuestReward.Find(reward._dwReardID);
        rewards.push_back({row ? row->GetItemId(&self) : reward._dwReardID,
                           isOfSeason ? SeasonPass(player_).withBounty(reward._dwCount) : reward._dwCount});
    }
    return rewards;
}

/// Rewards the player's guild for a guild quest: adds experience to the guild and its manor, and herbs to the guild's storage
/// if there is room.
void Quests::serveGuild(const _TABLE_Quest& quest) const
{
    constexpr int32_t herbs = 5403;
    Guild& guild = Membership::ofMember(player_).guild;
    const int32_t experience = 5 * quest.dwQuestGrade;
    guild.exp += experience;
    if (Manor* const manor = Manors::of(player_.service).find(guild.id))
        manor->addExperience(player_.service, experience);
    guild.tell(player_, +eMUNPA_LOG::MUNPA_LOG_QUEST);
    try {
        GuildStorage::of(player_.service, guild)
            .add(player_, herbs, quest.dwQuestGrade, eMUNPA_STORAGE_GET_STRING::eMUNPA_STORAGE_GET_STRING_QUEST);
    } catch (const Refusal&) {
    }
}

_QUEST_DATA Quests::reward(int32_t questID, Payment payment)
{
    _QUEST_DATA& quest = find(questID);
    const _TABLE_Quest& row = *rowOf(quest);
    const auto type = static_cast<eQUESTTYPE>(row.dwQuestType);
    if (quest.eQuestState != QUESTSTATE_REWARD) throw Refusal{ErrorCode::ERROR_CHANGED};
    // Zone rewards are given automatically and only once: items without room in the inventory come by mail.
    (type == QUESTTYPE_ZONE_REWARD ? payOutLate : payment)(player_, rewardsOf(row));

    quest.eQuestState = QUESTSTATE_COMPLETE;
    _QUEST_DATA next;
    switch (type) {
    case QUESTTYPE_EPIC: next = storyAfter(row); break;
    case QUESTTYPE_ITEM:
    case QUESTTYPE_SECONDARY_MISSION: quest = {}; break;
    case QUESTTYPE_DAILY:
        --left(QUESTCOUNT_DAILY);
        next = another(type);
        break;
    case QUESTTYPE_WEEKLY:
        --left(QUESTCOUNT_WEEKLY);
        --left(QUESTCOUNT_WEEKLY_TOTAL);
        next = another(type);
        break;
    case QUESTTYPE_MUNPA:
        --left(QUESTCOUNT_MUNPA);
        serveGuild(row);
        next = another(type);
        break;
    case QUESTTYPE_ZONE_REWARD:
        tell(quest); // stops the client from announcing it
        next = zoneRewardAfter(questID);
        break;
    default: break;
    }
    if (rowOf(next)) quest = next;
    count(QUESTTRIGGER_CLEAR_QUEST_TYPE, row.dwQuestType);
    count(QUESTTRIGGER_CLEAR_QUEST_ID, questID);
    if (Attendance(player_).begin()) tellDay();
    checkRewards();
    return next;
}

_QUEST_DATA Quests::cancel(int32_t questID)
{
    _QUEST_DATA& quest = find(questID);
    const bool isAccepted =
        std::ranges::count(thereByThemselves, static_cast<eQUESTTYPE>(rowOf(quest)->dwQuestType)) == 0 &&
        (quest.eQuestState == QUESTSTATE_REGIST || quest.eQuestState == QUESTSTATE_REWARD);
    if (!isAccepted) throw Refusal{ErrorCode::ERROR_CHANGED};
    if (&quest != &main()) return quest = {.nQuestID = questID};
    quest = offer(questID);
    // Show NPCs that return to this zone after the quest.
    const Zone& zone = player_.zone();
    const auto hasLeft = [&](const _TABLE_POSITION& place) {
        const _TABLE_POSITION* const later = player_.service.tables.mTablePosition.Find(place.dwMovesTo);
        return later && later->nZone_Number != place.nZone_Number;
    };
    for (const auto& [sequence, creature] : zone.creatures)
        if (hasLeft(*creature.place) && creature.isAlive() && finds(*creature.place))
            player_.send(_PACKET_BROADCAST_CREATURE_ADD{.eCreatureType = Vantor::Enum::eCREATURETYPE::CREATURE_NPC,
                                                        .nSequenceID = sequence,
                                                        .Move = zone.move(creature)});
    return quest;
}

_QUEST_DATA Quests::complete(int32_t questID)
{
    constexpr int32_t forRubies = 1;
    _QUEST_DATA& quest = find(questID);
    const _TABLE_Quest& row = *rowOf(quest);
    if (quest.eQuestState != QUESTSTATE_REGIST) throw Refusal{ErrorCode::ERROR_CHANGED}; // already completed
    if (row.dwPromptlyClearCount < 1) throw Refusal{ErrorCode::ERROR_CONDITION};
    player_.pay(row.dwPromptlyClearType == forRubies ? ePOINT::RUBY : ePOINT::GOLD, row.dwPromptlyClearCount);
    fill(quest);
    return quest;
}

void Quests::finish(int32_t questID)
{
    _QUEST_DATA& quest = find(questID);
    if (quest.eQuestState != QUESTSTATE_REGIST) throw Refusal{ErrorCode::ERROR_CONDITION};
    fill(quest);
    tell(quest);
}

std::span<const _QUEST_DATA> Quests::changeQuests(eQUESTTYPE type, ePOINT currency, int32_t price)
{
    const auto quests = places(type);
    if (left(type == QUESTTYPE_MUNPA ? QUESTCOUNT_MUNPA : QUESTCOUNT_DAILY) < 1)
        throw Refusal{ErrorCode::ERROR_MAX_ROULETTE};
    if (std::ranges::find(quests, QUESTSTATE_NONE, &_QUEST_DATA::eQuestState) == quests.end())
        throw Refusal{ErrorCode::ERROR_ALL_ACCEPTED};
    player_.pay(currency, price);
    for (_QUEST_DATA& quest : quests)
        if (quest.eQuestState == QUESTSTATE_NONE) quest = another(type);
    return quests;
}

_QUEST_DATA Quests::start(const _TABLE_ITEM& scroll)
{
    const _QUEST_DATA quest{.nQuestID = static_cast<int32_t>(scroll.dwItemTypevalue)};
    const _TABLE_Quest* const row = rowOf(quest);
    if (scroll.dwItemType != eITEMTYPE::ITEMTYPE_QUESTSCROLL || !row) throw Refusal{ErrorCode::ERROR_CONDITION};
    if (player_.point(ePOINT::LEVEL) < static_cast<int32_t>(scroll.dwReqgrade))
        throw Refusal{ErrorCode::ERROR_INVALID_LEVEL};
    const bool isFree = scroll.dwID >= 3401 && scroll.dwID <= 3419; // does not count for the daily limit
    if (!isFree && left(QUESTCOUNT_ITEM) < 1) throw Refusal{ErrorCode::ERROR_MAX_ROULETTE};
    if (!isFree) --left(QUESTCOUNT_ITEM);
    return places(static_cast<eQUESTTYPE>(row->dwQuestType))[0] = quest;
}
} // namespace server

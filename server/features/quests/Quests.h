#pragma once

#include "net/protocol/records/User.h"
#include "server/features/items/Rewards.h"
#include "tables/rows/QuestRows.h"

#include <span>
#include <vector>

struct _TABLE_CREATURE;
struct _TABLE_ITEM;
struct _TABLE_POSITION;

namespace server
{
class GameService;
class Player;

/// Progress of a player's quests, stored in the player record.
///
///     Quests(killer).defeated(creature);
class Quests
{
public:
    static constexpr int32_t dailyQuests = 12, scrolls = 10, guildQuests = 10; // per day
    static constexpr int32_t weeklyQuests = 105;

    explicit Quests(Player& player) : player_(player) {}

    /// Updates all quests: daily and weekly resets, new quests, finished ones. Call regularly.
    void renew();
    /// If the player is a guild member, fills the empty guild quest slots. Otherwise removes the player's guild quests.
    void renewGuildQuests();
    /// Removes the player's guild quests, after giving their unclaimed rewards. Call before the player leaves the guild.
    void endGuildQuests() { beginAgain(eQUESTTYPE::QUESTTYPE_MUNPA); }
    /// Whether the player's progress in the story permits the NPC of this spawn point to appear there.
    bool finds(const _TABLE_POSITION& place) const;

    // ---- Progress
    void defeated(const _TABLE_CREATURE& creature); // or gathered, which counts only for quests that name the kind
    /// Counts another player's kill for this player's quests, but not for achievements and events.
    void helped(const _TABLE_CREATURE& creature);
    /// Counts progress of quests, achievements and events. `value`: detail that the trigger needs, such as a creature id; 0 if
    /// it needs none.
    void count(eQUESTTRIGGER what, int32_t value, int32_t times = 1);
    /// Counts progress of quests, but not of achievements and events.
    void goOn(eQUESTTRIGGER what, int32_t value, int32_t times = 1);
    /// Completes the accepted story quest early if isOverToday() detects that a daily limit blocks it.
    void goOnToday();
    void finishChanged();
    /// Sends the player's dates and the attendance, arena, dungeon and shop records to the client.
    void tellDay() const;
    /// Counts the play time of the players online. Call continuously.
    static void countSeconds(GameService& service);

    // ---- Requests of the player. They throw Refusal if a condition is not met.
    _QUEST_DATA accept(int32_t questID);
    /// Gives the reward. Returns the next quest, if any.
    _QUEST_DATA reward(int32_t questID, Payment payment = payOut);
    _QUEST_DATA cancel(int32_t questID);
    /// Completes the quest at once in exchange for gold or rubies.
    _QUEST_DATA complete(int32_t questID);
    /// Completes the quest free of charge, and notifies the player.
    void finish(int32_t questID);
    /// Replaces the daily or guild quests that have not been accepted, for `price`. Returns all quests of this type.
    std::span<const _QUEST_DATA> changeQuests(eQUESTTYPE type, ePOINT currency, int32_t price);
    /// Offers the quest of a scroll, in place of the previous scroll quest.
    _QUEST_DATA start(const _TABLE_ITEM& scroll);

private:
    std::span<_QUEST_DATA> places(eQUESTTYPE type) const;
    _QUEST_DATA& main() const { return places(eQUESTTYPE::QUESTTYPE_EPIC)[0]; }
    int32_t& left(eQUESTCOUNT kind) const;
    _QUEST_DATA& find(int32_t questID) const;
    const _TABLE_Quest* rowOf(const _QUEST_DATA& quest) const;
    std::vector<const _TABLE_Quest*> rows(eQUESTTYPE type) const;

    void startDay();
    void startWeek();
    /// Removes the quests of this type, after giving unclaimed rewards.
    void beginAgain(eQUESTTYPE type);
    void renewStory();
    /// Returns the story quest as offered to the player. Includes earlier progress only if this progress completes the quest.
    _QUEST_DATA offer(int32_t questID) const;
    /// Returns the player's next uncompleted story quest after `row`. If there is none, the result is a completed quest or one
    /// without a table row.
    _QUEST_DATA storyAfter(const _TABLE_Quest& row) const;
    /// Returns and deletes the progress that was saved when the host removed or moved this quest. Without such progress,
    /// returns `quest`.
    _QUEST_DATA takeUp(const _QUEST_DATA& quest) const;
    void renewOffer();
    /// Includes in `quest` any progress from before it was accepted, as far as the player's record shows it.
    void recall(_QUEST_DATA& quest) const;
    int32_t doneBefore(const _TABLE_Quest::_Mission& mission) const;
    /// Selects another quest of this type, if possible one that the player does not have yet and has the level for.
    _QUEST_DATA another(eQUESTTYPE type) const;
    /// Returns the next zone reward in the story after `questID` that the player has not claimed. If there is none, the result
    /// is empty or a claimed reward.
    _QUEST_DATA zoneRewardAfter(int32_t questID) const;
    int32_t zonesDone(int32_t chapter, int32_t zone = 0) const;
    bool isDue(const _TABLE_Quest& reward) const;
    void checkRewards();
    void checkDone(_QUEST_DATA& quest) const;
    void fill(_QUEST_DATA& quest);
    std::vector<Reward> rewardsOf(const _TABLE_Quest& quest) const;
    void serveGuild(const _TABLE_Quest& quest) const;
    bool isOverToday(const _QUEST_DATA& quest) const;
    int32_t leftToday(const _TABLE_Quest::_Mission& mission) const;
    void setEnd(const _QUEST_DATA& dailyQuest, const _TABLE_Quest& row);
    void tell(const _QUEST_DATA& quest) const;

    Player& player_;
};
} // namespace server

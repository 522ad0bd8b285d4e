#pragma once

#include "net/protocol/records/User.h"
#include "server/Rewards.h"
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

/// What happens to a player's quests. They stand in its record.
///
///     Quests(killer).defeated(creature);
class Quests
{
public:
    static constexpr int32_t dailyQuests = 12, scrolls = 10, guildQuests = 10; // for a day
    static constexpr int32_t weeklyQuests = 105;

    explicit Quests(Player& player) : player_(player) {}

    /// It gets what it should have: the first quest, others each day and each week. To be called now and then.
    void renew();
    /// Members of a guild have three of its quests, nobody else has any.
    void renewGuildQuests();
    /// He is about to leave it.
    void endGuildQuests() { beginAgain(eQUESTTYPE::QUESTTYPE_MUNPA); }
    /// Who lives at this place is there for the player.
    bool finds(const _TABLE_POSITION& place) const;

    // ---- Something that quests may ask for
    void defeated(const _TABLE_CREATURE& creature); // or gathered: that counts only for who asks for its kind
    /// Somebody of his party has defeated it, or somebody whom he has helped: that counts for the quests alone.
    void helped(const _TABLE_CREATURE& creature);
    /// Achievements and events hear of it as well. `value`: which, such as a creature; 0 when there is only one kind.
    void count(eQUESTTRIGGER what, int32_t value, int32_t times = 1);
    /// The same for the quests alone.
    void goOn(eQUESTTRIGGER what, int32_t value, int32_t times = 1);
    /// The story does not wait for tomorrow: what the player cannot do before that counts as done.
    void goOnToday();
    void finishChanged();
    /// What may have changed over night; the player's places in the arenas, at any time.
    void tellDay() const;
    /// The play time of everybody. To be called all the time.
    static void countSeconds(GameService& service);

    // ---- What the player wishes. These refuse the request when it cannot be.
    _QUEST_DATA accept(int32_t questID);
    /// Gives the reward. Returns the quest that follows, if any.
    _QUEST_DATA reward(int32_t questID, Payment payment = payOut);
    _QUEST_DATA cancel(int32_t questID);
    /// Done at once, for its price.
    _QUEST_DATA complete(int32_t questID);
    /// The same for nothing, and the player hears of it.
    void finish(int32_t questID);
    /// Others in the place of the day's, or the guild's, that have not been accepted.
    std::span<const _QUEST_DATA> changeQuests(eQUESTTYPE type, ePOINT currency, int32_t price);
    /// What a scroll asks for, in the place of what another has asked for.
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
    /// Of those that begin again, the player gets what he has not taken.
    void beginAgain(eQUESTTYPE type);
    void renewStory();
    /// The quest of the story that comes next, as the player hears of it: if he has done it already, its numbers say so.
    _QUEST_DATA offer(int32_t questID) const;
    /// The one behind this quest of the story, or none.
    _QUEST_DATA storyAfter(const _TABLE_Quest& row) const;
    /// As he left it, if he has begun or done it when the host had it elsewhere.
    _QUEST_DATA takeUp(const _QUEST_DATA& quest) const;
    void renewOffer();
    /// What he had done before the story asked for it counts.
    void recall(_QUEST_DATA& quest) const;
    int32_t doneBefore(const _TABLE_Quest::_Mission& mission) const;
    /// Another one from those of this kind.
    _QUEST_DATA another(eQUESTTYPE type) const;
    /// The next one for a zone of the story, or none.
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

#pragma once

#include "engine/Slots.h"
#include "server/Rewards.h"
#include "server/Zone.h"

struct _PACKET_BROADCAST_DUNGEON_CLEAR;
struct _PACKET_BROADCAST_DUNGEON_RANK;
struct _TABLE_ZONE;

namespace server
{
/// A zone that one visits for a while. Most have waves of monsters: the next one comes when the last is defeated, and
/// the boss of the last one ends it. Time passes only while somebody is there.
class Dungeon : public Zone
{
public:
    /// `waits`: the first wave does not come before `nextStep_`.
    Dungeon(GameService& service, const _TABLE_ZONE& row, bool waits = false);

    /// Who comes back finds it as it was, and hears what he has missed.
    void enter(Player& player) override;
    void update() override;
    bool isOver() const { return state_ == State::Won || state_ == State::Lost; }

protected:
    enum class State { Fight, Pause, Won, Lost };

    int32_t monsters() const; // that are alive
    int32_t bosses() const;
    virtual void startNextWave();
    void fell(const Creature& creature) override;
    virtual void countSecond();
    /// Where each has a limited time, for today: who has used it up has to leave.
    void useTimes();
    /// The others flee. Whoever is there has the reward.
    void win();
    void lose();
    /// Also those whose line has dropped a moment ago.
    std::vector<Player*> visitors() const;
    /// What he gets for the victory.
    virtual std::vector<Reward> goodsFor(const Player& player) const;

    const _TABLE_ZONE& row_;
    int32_t waves_ = 0; // 0: no fight ends it
    int32_t wave_ = 0, seconds_ = 0;
    State state_ = State::Fight;
    double nextStep_ = 0;                                               // when a pause is over
    std::map<uint32_t, Held<_PACKET_BROADCAST_DUNGEON_CLEAR>> results_; // by player

private:
    void sendOut(Player& player) const;
    void tellProgress(Player& player) const;
    int32_t grade() const;
    _PACKET_BROADCAST_DUNGEON_RANK rank() const;
    void reward(Player& player);

    double nextSecond_ = 0;
    int32_t kills_ = 0, grade_ = -1;
};

/// Of the class that its kind of zone has.
std::unique_ptr<Zone> makeDungeon(GameService& service, const _TABLE_ZONE& row);
} // namespace server

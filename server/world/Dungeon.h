#pragma once

#include "engine/Slots.h"
#include "server/features/items/Rewards.h"
#include "server/world/Zone.h"

struct _PACKET_BROADCAST_DUNGEON_CLEAR;
struct _PACKET_BROADCAST_DUNGEON_RANK;
struct _TABLE_ZONE;

namespace server
{
/// Dungeon instance, usually with waves of monsters. Defeating the last wave wins. The play time counts only while a player is
/// inside.
class Dungeon : public Zone
{
public:
    /// Creates the instance. `waits`: does not spawn the first wave yet.
    Dungeon(GameService& service, const _TABLE_ZONE& row, bool waits = false);

    /// Adds the player. Also sends the dungeon's current state, but not after a revival.
    void enter(Player& player) override;
    void update() override;
    bool isOver() const { return state_ == State::Won || state_ == State::Lost; }

protected:
    enum class State { Fight, Pause, Won, Lost };

    int32_t monsters() const; // alive
    int32_t bosses() const;
    virtual void startNextWave();
    void fell(const Creature& creature) override;
    virtual void countSecond();
    /// Deducts one second from the daily time of each player inside. Players whose time is used up have to leave.
    void useTimes();
    /// Ends the dungeon with a victory: despawns all creatures and rewards all visitors.
    void win();
    void lose();
    /// Returns the players inside, including those who have just lost their connection.
    std::vector<Player*> visitors() const;
    /// Returns the player's reward for a victory.
    virtual std::vector<Reward> goodsFor(const Player& player) const;

    const _TABLE_ZONE& row_;
    int32_t waves_ = 0; // 0: the dungeon does not end by a fight
    int32_t wave_ = 0, seconds_ = 0;
    State state_ = State::Fight;
    double nextStep_ = 0;                                               // end of the current pause, in Time::real()
    std::map<uint32_t, Held<_PACKET_BROADCAST_DUNGEON_CLEAR>> results_; // by player id

private:
    void sendOut(Player& player) const;
    void tellProgress(Player& player) const;
    int32_t grade() const;
    _PACKET_BROADCAST_DUNGEON_RANK rank() const;
    void reward(Player& player);

    double nextSecond_ = 0;
    int32_t kills_ = 0, grade_ = -1;
};

/// Creates the zone of a dungeon. The zone type in `row` selects the class.
std::unique_ptr<Zone> makeDungeon(GameService& service, const _TABLE_ZONE& row);
} // namespace server

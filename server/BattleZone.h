#pragma once

#include "engine/DateTime.h"
#include "net/protocol/packets/Arena.h"
#include "server/Dungeons.h"
#include "server/Zone.h"

struct _PACKET_BROADCAST_DUNGEON_CLEAR;
struct _TABLE_SCHEDULE;
struct _TABLE_ZONE;

namespace server
{
/// Two sides fight here, at the hours of the zone's schedule: from `dwopentime` on they gather, from `dwopendaytime1` to
/// `dwendtime1` they fight. Each has a place to start, behind a gate, and guards and a boss: those creatures have its
/// number as `dwClassifyForce`. Whose boss falls has lost. Who was away for a moment goes on, or hears how it ended.
class BattleZone : public Zone
{
public:
    BattleZone(GameService& service, const _TABLE_ZONE& row);

    void enter(Player& player) override;
    void update() override;
    bool mayAttack(const Player& attacker, const Player& victim) const override;
    bool mayAttack(const Player& attacker, const Creature& victim) const override;
    /// Nobody becomes a murderer here.
    void murdered(Player& victim, Player& killer) override;
    void hurt(Creature& creature, int32_t lost, Player& attacker) override;

    /// Of whoever has been here in this battle.
    struct Fighter
    {
        uint32_t player = 0;
        int32_t side = 0; // 1 or 2
        int32_t kills = 0, deaths = 0;
        int32_t points = 0; // to buy help for
    };
    std::vector<Fighter> fighters;
    Fighter& fighter(const Player& player);

protected:
    enum class State { Gathering, Fight, Over };

    bool isEnemy(const Creature& creature, const Player& player) const override;
    void resetHealth(Creature&) override {}
    /// A day's battle: all is as it was before the last one.
    virtual void prepare();
    virtual void tellDeath(const Player& victim, const Player& killer);
    /// One of the other side's creatures, that `killer` has felled.
    virtual void felled(const Creature& creature, Player& killer);
    virtual void killed(const Player& victim, Player& killer);
    /// Each has heard it. `winner`: 1, 2, or 0 for nobody.
    virtual void ended(int32_t winner) {}

    State state_ = State::Gathering;

private:
    struct Result
    {
        _PACKET_SEND_ARENA_GAME_RESULT result;
        Held<_PACKET_BROADCAST_DUNGEON_CLEAR> reward;
    };

    void start();
    void end(int32_t winner);
    Result resultOf(Player& player, int32_t winner) const;
    void tellTime(Player& player) const;

    const _TABLE_ZONE& row_;
    const _TABLE_SCHEDULE& hours_;
    DateTime day_;
    double nextSecond_ = 0;
    std::map<uint32_t, Result> results_; // by player
};

/// Where a player fights in a zone for battles.
struct BattlePlace
{
    int32_t side = 0;   // 1 or 2; 0: it is no such zone
    int32_t number = 0; // of the zone, where each battle has its own
};
/// Refuses who comes at the wrong time, or has nobody to fight for.
BattlePlace battleFor(const Player& player, const _TABLE_ZONE& zone);
/// Of his side: the row of the zone's places whose `dwTyoe` is its number.
_VECTOR3 startOf(const Player& player, int32_t zone);
/// From where he stands, the way to the other side's place.
_VECTOR3 towardsOpponents(const Player& player);
} // namespace server

#pragma once

#include "engine/DateTime.h"
#include "net/protocol/packets/Arena.h"
#include "server/world/Dungeons.h"
#include "server/world/Zone.h"

struct _PACKET_BROADCAST_DUNGEON_CLEAR;
struct _TABLE_SCHEDULE;
struct _TABLE_ZONE;

namespace server
{
/// Zone for a scheduled battle between two sides, each with a boss and guards. The side whose boss dies loses. Players can
/// enter from `dwopentime` of the zone's schedule, and the fight begins at `dwopendaytime1`.
class BattleZone : public Zone
{
public:
    BattleZone(GameService& service, const _TABLE_ZONE& row);

    void enter(Player& player) override;
    void update() override;
    bool mayAttack(const Player& attacker, const Player& victim) const override;
    bool mayAttack(const Player& attacker, const Creature& victim) const override;
    /// Handles a player's death by another player. Counts the kill for the battle, not as a murder.
    void murdered(Player& victim, Player& killer) override;
    void hurt(Creature& creature, int32_t lost, Player& attacker) override;

    /// A player's side and score in this battle.
    struct Fighter
    {
        uint32_t player = 0;
        int32_t side = 0; // 1 or 2
        int32_t kills = 0, deaths = 0;
        int32_t points = 0; // currency for reinforcements
    };
    std::vector<Fighter> fighters;
    Fighter& fighter(const Player& player);

protected:
    enum class State { Gathering, Fight, Over };

    bool isEnemy(const Creature& creature, const Player& player) const override;
    void resetHealth(Creature&) override {}
    /// Resets the zone for the battle of a new day.
    virtual void prepare();
    virtual void tellDeath(const Player& victim, const Player& killer);
    /// Handles a player's kill of a creature of the other side. Does nothing by default.
    virtual void felled(const Creature& creature, Player& killer);
    virtual void killed(const Player& victim, Player& killer);
    /// Handles the end of the battle, after the results have been sent. `winner`: 1, 2, or 0 for a draw.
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
    std::map<uint32_t, Result> results_; // by player id
};

/// A player's side in a battle, and the instance number of the battle.
struct BattlePlace
{
    int32_t side = 0;   // 1 or 2; 0: not a battle zone
    int32_t number = 0; // instance number of the zone, if each battle has its own
};
/// Returns the player's side and the instance number of the battle in this zone. The side is 0 if the zone has no battles.
/// Throws Refusal if the player cannot join a battle now.
BattlePlace battleFor(const Player& player, const _TABLE_ZONE& zone);
/// Returns the start position of the player in the zone.
_VECTOR3 startOf(const Player& player, int32_t zone);
/// Returns the direction from the player to the other side's start.
_VECTOR3 towardsOpponents(const Player& player);
} // namespace server

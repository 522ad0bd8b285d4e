#pragma once

#include "engine/Math.h"
#include "server/player/Player.h"

#include <map>
#include <set>
#include <span>
#include <vector>

struct _TABLE_CREATURE;
struct _TABLE_POSITION;
struct _TABLE_SKILL;

namespace server
{
using Abilities = std::array<float, +eABILITY::TOTAL_ABILITY>;
using Auras = std::array<_AURA_DATA, 100>;

/// Rolls the damage of a hit. `skill`: null for a plain attack. `parts`: number of hits that share the attack's damage.
_TARGET rollBlow(const Abilities& attacker, const _TABLE_SKILL* skill, const Abilities& victim, int32_t parts = 1);
/// Returns the total damage of a hit.
int32_t lossBy(const _TARGET& blow);
/// For tests: if true, rollBlow() returns neither misses nor critical hits.
inline bool attacksAlwaysHit = false;

/// A monster, NPC or object in a zone.
struct Creature
{
    int32_t sequence = 0; // id in the zone
    const _TABLE_CREATURE* row = nullptr;
    const _TABLE_POSITION* place = nullptr;
    _VECTOR3 home, position;
    std::vector<_VECTOR3> path; // corners of the current path
    bool runs = false;
    std::array<int32_t, 2> points{}; // HP and MP
    Abilities abilities{};
    Auras auras;
    double next = 0;               // next step, attack or respawn
    std::optional<double> resetAt; // end of the delay after a fight: then restores full health
    DateTime respawnAt;            // earliest respawn of a field boss, which has fixed hours
    int32_t target = 0;            // id in the zone; 0: none
    struct Blow
    {
        const _TABLE_SKILL* skill = nullptr; // null: plain attack
        double lands = 0;
        Vec3 front;                   // direction of the attack
        std::set<int32_t> latecomers; // players who arrived after its start
    };
    std::optional<Blow> blow; // attack in progress
    int blows = 0;
    std::map<uint32_t, int32_t> damageOf; // in this fight, by player
    std::set<int32_t> felled;             // players killed by the creature and not revived yet
    double nextMeter = 0;                 // next update of a boss's damage ranking

    bool isAlive() const { return points[0] > 0; }
};

/// A zone, or one channel or dungeon instance of it, with its players and creatures. Auras.cpp defines the functions for auras,
/// Bosses.cpp those for bosses, and PlayerFights.cpp those for fights between players.
class Zone
{
public:
    Zone(GameService& service, int32_t id);
    Zone(const Zone&) = delete;
    virtual ~Zone() = default;

    GameService& service;
    const int32_t id;
    static constexpr int32_t allChannels = 0;
    int32_t channel = allChannels;         // or the number of a dungeon instance
    std::map<int32_t, Creature> creatures; // by sequence id

    virtual void enter(Player& player);
    void leave(Player& player);
    /// Removes the other players and the living creatures of the zone from the player's client.
    void hideFrom(Player& player) const;
    /// Announces a teleport within the zone: others see the player disappear and appear again.
    void jumped(const Player& player);
    virtual void update();

    std::vector<Player*> players() const;
    bool isHere(const Player& player) const;
    Player* findPlayer(int32_t sequence) const;
    struct Opponent
    {
        _VECTOR3 position;
        float size = 0;
    };
    std::optional<Opponent> findOpponent(int32_t sequence) const; // none if dead or gone
    /// Sends a packet to the players in the zone, at any distance. `except`: player to leave out, or null.
    template <WithFields Packet> void send(const Packet& packet, const Player* except = nullptr)
    {
        sendFrame(ProtocolProcessor::Frame(packet), except);
    }

    _CREATURE_NPC describe(const Creature& creature) const;
    _MOVE move(const Creature& creature) const;
    /// After a wipe, when no player in the zone is alive, calls resetHealth() for all living creatures, so that players cannot
    /// win by returning.
    void resetAfterWipe();
    /// Prepares the creatures for a player's revival. Call before the revival. If `isOnTheSpot`, idle bosses that killed the
    /// player attack the player again. Otherwise, calls resetAfterWipe().
    void getsUp(const Player& player, bool isOnTheSpot);
    /// Applies a player's damage to a creature, which may then die or attack the player.
    virtual void hurt(Creature& creature, int32_t lost, Player& attacker);
    /// Whether the creature is alive, or its time to respawn has come.
    bool isThere(const Creature& creature) const;
    /// Removes a gathered object, and schedules its respawn.
    void gathered(Creature& creature, const Player& by);

    // ---- Players
    /// Whether the PvP rules of the zone permit the attack.
    virtual bool mayAttack(const Player& attacker, const Player& victim) const;
    virtual bool mayAttack(const Player& attacker, const Creature& victim) const;
    /// Applies one hit of a player's attack to another player. Returns the hit as applied, or no value if the attacker cannot
    /// hit the victim now.
    std::optional<_TARGET> strike(Player& attacker, Player& victim, const _TARGET& blow);
    /// Handles a player's kill of another player. By default, announces the kill, which counts as murder except in
    /// self-defence.
    virtual void murdered(Player& victim, Player& killer);

    // ---- Auras: temporary buffs and debuffs
    enum class State { Helpless, Rooted, Invulnerable };
    bool isIn(const Auras& auras, State state) const;
    /// Applies an aura for `seconds`. Replaces the remaining time if the aura is already active.
    void restartAura(int32_t sequence, int32_t aura, int32_t seconds, int32_t value = 0, int32_t skill = 0);
    /// Extends a player's aura by `seconds`, or applies the aura for `seconds` if it is not active.
    void lengthenAura(const Player& player, int32_t aura, int32_t seconds, int32_t value = 0);
    /// Rolls which lasting auras of a skill take effect, and applies these to the skill's user or victims. Victims can be
    /// immune to stuns.
    void addAuras(const _TABLE_SKILL& skill, int32_t user, std::span<const int32_t> victims);

protected:
    /// Creates the creatures of a wave, without notifying players. `wave`: 0 for the creatures that are there from the start.
    /// `instead`: kind of creature to use for the whole wave, or null.
    void spawnWave(int32_t wave, const _TABLE_CREATURE* instead = nullptr);
    void show(const Creature& creature);
    /// Despawns all creatures, without death or reward.
    void removeCreatures();
    /// Respawns a creature at once, as a creature of the kind `row`.
    void replace(Creature& creature, const _TABLE_CREATURE& row);
    /// Makes the creature attack a player or another creature.
    void aggro(Creature& creature, int32_t opponent);
    /// Whether the creature's attacks can hit the player.
    virtual bool isEnemy(const Creature&, const Player&) const { return true; }
    /// Makes idle monsters attack. By default, they attack players nearby.
    virtual void aggroNearby();
    /// Restores the full health of a monster. Does nothing for other creatures, or in zones that keep damage.
    virtual void resetHealth(Creature& creature);
    /// Handles a creature's death. If a player has killed the creature, the reward has already been given.
    virtual void fell(const Creature&) {}

private:
    void sendFrame(const std::vector<uint8_t>& frame, const Player* except) const;
    void spawn(Creature& creature);
    /// Runs the next action: respawn, fight, or wander (patrol) around the spawn point.
    void act(Creature& creature);
    void walk(Creature& creature, const _VECTOR3& to, bool runs = false);
    void stop(Creature& creature);
    void step(Creature& creature, double seconds);
    void tellMove(const Creature& creature);
    void fight(Creature& creature);
    void chooseTarget(Creature& creature, int32_t opponent);
    /// Makes the creature give up its target and return home, unless an aura prevents walking.
    void leash(Creature& creature);
    void strike(Creature& creature, const Vec3& way);
    void land(Creature& creature);
    void breakOff(Creature& creature);
    void turnToAnother(Creature& creature);
    void batter(Creature& creature, const _TABLE_SKILL* skill, Creature& victim);
    _TARGET hurt(Player& victim, _TARGET blow);
    void die(Creature& creature, Player& killer);
    bool setNextHour(Creature& creature, DateTime since) const;
    void scheduleRespawn(Creature& creature);
    std::vector<Player*> victorsOver(const Creature& creature, Player& killer) const;
    std::vector<Player*> companionsOf(const Player& victor) const;
    void reward(Player& victor, const Creature& creature, std::span<Player* const> helped);
    void shareExperience(int32_t amount, Player& killer);
    void countDamage(Creature& creature, int32_t lost, const Player& attacker);
    void tellDamage(const Creature& boss);
    void countVictory(const Creature& boss) const;
    bool changesAbilities(int32_t aura) const;
    void endAuras(int32_t sequence, Auras& auras);
    void refreshPlayers();

    double updated_ = 0, nextRefresh_ = 0;
};
} // namespace server

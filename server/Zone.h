#pragma once

#include "engine/Math.h"
#include "server/Player.h"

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

/// What a part of an attack does, as the dice fall; without a skill: a plain one.
_TARGET rollBlow(const Abilities& attacker, const _TABLE_SKILL* skill, const Abilities& victim, int32_t parts = 1);
/// All that it costs whom it hits.
int32_t lossBy(const _TARGET& blow);
/// Each one hits, and none is critical: for who counts them.
inline bool attacksAlwaysHit = false;

/// Someone in a zone who is no player.
struct Creature
{
    int32_t sequence = 0; // its id in the zone
    const _TABLE_CREATURE* row = nullptr;
    const _TABLE_POSITION* place = nullptr;
    _VECTOR3 home, position;
    std::vector<_VECTOR3> path; // to where it is walking now
    bool runs = false;
    std::array<int32_t, 2> points{}; // HP and MP
    Abilities abilities{};
    Auras auras;
    double next = 0;               // when it walks on, strikes again, or comes back
    std::optional<double> resetAt; // nobody fights it any more: it is whole again then
    DateTime respawnAt;            // it does not come back before that: a boss of the field keeps to its hours
    int32_t target = 0;            // whom it fights
    struct Blow
    {
        const _TABLE_SKILL* skill = nullptr; // none: a plain one
        double lands = 0;
        Vec3 front;                   // where it looks meanwhile
        std::set<int32_t> latecomers; // the players who have not seen it begin
    };
    std::optional<Blow> blow; // that it is dealing
    int blows = 0;
    std::map<uint32_t, int32_t> damageOf; // in this fight, by player
    std::set<int32_t> felled;             // the players who lie there because of it
    double nextMeter = 0;                 // of a boss: when they hear of it again

    bool isAlive() const { return points[0] > 0; }
};

/// Everyone in a zone sees everyone else there.
class Zone
{
public:
    Zone(GameService& service, int32_t id);
    Zone(const Zone&) = delete;
    virtual ~Zone() = default;

    GameService& service;
    const int32_t id;
    static constexpr int32_t allChannels = 0;
    int32_t channel = allChannels;         // or the number of a dungeon that belongs to somebody
    std::map<int32_t, Creature> creatures; // by sequence id

    virtual void enter(Player& player);
    void leave(Player& player);
    /// Tells the player's client that the zone is empty.
    void hideFrom(Player& player) const;
    /// It is suddenly somewhere else: the others see it go, and come there.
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
    std::optional<Opponent> findOpponent(int32_t sequence) const; // none once it is dead or gone
    /// To all players in it, or to all but one.
    template <WithFields Packet> void send(const Packet& packet, const Player* except = nullptr)
    {
        sendFrame(ProtocolProcessor::Frame(packet), except);
    }

    _CREATURE_NPC describe(const Creature& creature) const;
    _MOVE move(const Creature& creature) const;
    /// Where nobody is on his feet any more, the fight begins anew: to come back is no way to win.
    void resetAfterWipe();
    /// Somebody is about to get up. On the spot, the boss who has felled him goes on with him; any other creature that he
    /// has fought stays as it is for a moment.
    void getsUp(const Player& player, bool isOnTheSpot);
    /// It loses health, and fights back or dies.
    virtual void hurt(Creature& creature, int32_t lost, Player& attacker);
    /// Whoever comes finds it there.
    bool isThere(const Creature& creature) const;
    /// It goes, and grows again later.
    void gathered(Creature& creature, const Player& by);

    // ---- Players
    /// As the attack mode of the first allows it, in a zone with such fights.
    virtual bool mayAttack(const Player& attacker, const Player& victim) const;
    virtual bool mayAttack(const Player& attacker, const Creature& victim) const;
    /// What a player's blow does to another; nothing when it is not for him.
    std::optional<_TARGET> strike(Player& attacker, Player& victim, const _TARGET& blow);
    /// Everybody hears who it was, and his name shows it after too many. Who defends himself is no murderer, and
    /// nobody's enemy.
    virtual void murdered(Player& victim, Player& killer);

    // ---- Auras. They end by themselves
    enum class State { Helpless, Rooted, Invulnerable };
    bool isIn(const Auras& auras, State state) const;
    /// It lasts so long from now on, even if more was left of it.
    void restartAura(int32_t sequence, int32_t aura, int32_t seconds, int32_t value = 0, int32_t skill = 0);
    /// The same and all that is left of it: nobody loses time that he has paid for.
    void lengthenAura(const Player& player, int32_t aura, int32_t seconds, int32_t value = 0);
    /// Those of a skill: on whom it has hit, or on who uses it.
    void addAuras(const _TABLE_SKILL& skill, int32_t user, std::span<const int32_t> victims);

protected:
    /// Makes those of this wave; in the field, all belong to wave 0. Players do not hear of them yet. `instead`: all are
    /// of this kind.
    void spawnWave(int32_t wave, const _TABLE_CREATURE* instead = nullptr);
    void show(const Creature& creature);
    /// They are gone, without having died.
    void removeCreatures();
    /// Another one stands in its place, unhurt.
    void replace(Creature& creature, const _TABLE_CREATURE& row);
    /// It fights this player or creature from now on.
    void aggro(Creature& creature, int32_t opponent);
    /// Whom its blows are for.
    virtual bool isEnemy(const Creature&, const Player&) const { return true; }
    /// Monsters that have nobody to fight attack whoever comes near.
    virtual void aggroNearby();
    /// Nobody fights it any more: it is whole again, unless wounds are kept here.
    virtual void resetHealth(Creature& creature);
    /// Its killer has been rewarded.
    virtual void fell(const Creature&) {}

private:
    void sendFrame(const std::vector<uint8_t>& frame, const Player* except) const;
    void spawn(Creature& creature);
    void act(Creature& creature);
    void walk(Creature& creature, const _VECTOR3& to, bool runs = false);
    void stop(Creature& creature);
    void step(Creature& creature, double seconds);
    void tellMove(const Creature& creature);
    void fight(Creature& creature);
    void chooseTarget(Creature& creature, int32_t opponent);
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

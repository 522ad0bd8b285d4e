#pragma once

#include "engine/DateTime.h"
#include "engine/Fields.h"
#include "net/protocol/Enums.h"
#include "server/GuildStorage.h"

#include <array>
#include <cstdint>
#include <string>
#include <vector>

class Json;
struct _MUNPA_DATA;
struct _TABLE_ZONE;

namespace server
{
class GameService;
class Player;
struct WebRequest;

/// Why a request is refused that is about another member.
constexpr int32_t memberIsGone = -21031;

/// What the service knows of a guild.
struct Guild
{
    /// Somebody in it, or one who wants to be: an AWAITER.
    struct Member
    {
        uint32_t player = 0;
        eMUNPAGRADE grade{};
        DateTime since;               // when he came, or asked
        int32_t points = 0, gold = 0; // that he has given
        DateTime attended;
        DateTime rewarded; // for the sign-ins of the day before
        int32_t rewards = 0;
        // Of a villager, who never plays, and whose number no player has:
        std::string name;
        eCLASS wclass{};
        int32_t level = 0;

        bool isMember() const { return grade >= eMUNPAGRADE::eMUNPAGRADE_NORMAL; }
        bool isVillager() const { return !name.empty(); }

        FIELDS(player, grade, since, points, gold, attended, rewarded, rewards, name, wclass, level)
    };
    struct Event
    {
        uint32_t player = 0;
        std::string name;
        int32_t type = 0; // the number of its text
        std::vector<std::string> values;
        DateTime time;

        FIELDS(player, name, type, values, time)
    };

    /// A member whom its leaders have sent away, or whom an elder of villagers has not let in.
    struct Removal
    {
        uint32_t player = 0;
        DateTime time;

        FIELDS(player, time)
    };

    /// Somebody whom members want to be hunted.
    struct Wanted
    {
        uint32_t player = 0;
        std::vector<uint32_t> askedBy;
        bool isHunted = false; // its leaders have agreed

        FIELDS(player, askedBy, isHunted)
    };

    /// How it has fared in the war of the guilds: see GuildWar.
    struct War
    {
        struct Past
        {
            uint32_t opponent = 0;
            std::string name; // of the opponent
            DateTime day;
            eGAME_RESULT result{};

            FIELDS(opponent, name, day, result)
        };
        std::vector<Past> log;   // all that it has fought, the latest last
        bool isAlwaysIn = false; // it needs no member to sign it up

        // The last one that it has signed up for:
        DateTime day;
        uint32_t opponent = 0;        // none: there is none yet
        int32_t side = 0, battle = 0; // its own in the battle, and the battle's number
        bool isOver = false;
        eMUNPA_ARENA told{}; // what its members know of it

        FIELDS(log, isAlwaysIn, day, opponent, side, battle, isOver)
    };

    /// How far it has come in its dungeon: see GuildDungeon.
    struct Vault
    {
        struct Damage
        {
            uint32_t player = 0;
            int32_t damage = 0;

            FIELDS(player, damage)
        };
        int32_t level = 1; // of the boss who waits
        DateTime gaveWay;  // when one whom nobody could fell last made room for the one before him

        // Since it has opened for the last time:
        DateTime opening;
        bool hasFallen = false; // the boss of the level before
        int32_t wounds = 0;     // the boss's
        std::vector<Damage> damages;
        int32_t told = 0; // the state that its members know of

        FIELDS(level, gaveWay, opening, hasFallen, wounds, damages)
    };

    uint32_t id = 0;
    std::string name, mark, notice;
    int32_t level = 1, exp = 0, points = 0, gold = 0;
    bool isOpen = false; // to everybody; or else its leaders decide
    DateTime founded;
    std::vector<Member> members;
    std::vector<Event> log; // the latest last
    War war;
    Vault vault;
    std::vector<int32_t> skills; // the level of each that it has learned
    std::vector<Wanted> wanted;
    std::vector<Removal> removals; // of a day; older ones do not matter

    // Members who have signed in on that day, and on the day before it.
    DateTime attendDay;
    int32_t attendedToday = 0, attendedBefore = 0;
    /// These counts are of today and yesterday from then on.
    void startDay(DateTime now);

    int32_t gone = 0; // so many have left

    /// Null if he has nothing to do with it.
    Member* find(uint32_t player);
    const Member& master() const;
    int32_t memberCount() const; // without those who wait
    /// Or else it only has villagers.
    bool hasPlayers() const;
    /// Its members who are playing.
    std::vector<Player*> playing(const GameService& service) const;
    /// Out of what it has, as this player has decided. Refuses when that is too little.
    void pay(const Player& player, int32_t price, int32_t priceInPoints = 0);
    void pay(const GameService& service, const Member& member, int32_t price, int32_t priceInPoints = 0);
    void tell(const Player& player, int32_t type, std::vector<std::string> values = {});
    /// The same of a member, who may be a villager.
    void tell(const GameService& service, const Member& member, int32_t type, std::vector<std::string> values = {});
    /// The same of what nobody has done. While nothing else happens, only the last time stands there.
    void tell(const GameService& service, int32_t type, std::vector<std::string> values = {});
    /// Who has asked belongs to it from now on. It hunts him no more.
    void admit(Player& player);
    /// Its players' together: villagers never fight.
    int32_t power(const GameService& service) const;

    /// These change whenever something happens, or somebody comes or goes: clients mark their pages then.
    int64_t stateOfLog() const;
    int64_t stateOfMembers() const { return std::ssize(members) + 2 * gone; }

    FIELDS(id, name, mark, notice, level, exp, points, gold, isOpen, founded, members, log, war, vault, skills, wanted,
           removals, attendDay, attendedToday, attendedBefore, gone)

private:
    void write(Event event);
};

/// All of a service. They are saved with its players.
struct Guilds
{
    std::vector<Guild> guilds;
    uint32_t last = 0; // the newest one's number
    std::vector<GuildStorage> storages;

    static Guilds& of(const GameService& service);
    Guild* find(uint32_t id);
    /// Refuses numbers that there are none for.
    Guild& get(uint32_t id);
    /// The same by the "munpaid" of a web request.
    Guild* find(const Json& request);
    Guild& get(const Json& request);
    /// The same for its members, as whoever asks: what only they read. Others have no such guild.
    Guild* findOwn(const GameService& service, const WebRequest& call, const Json& request);
    Guild& getOwn(const GameService& service, const WebRequest& call, const Json& request);
    Guild* byName(const std::string& name);
    /// A new one, as a player has written it. Refuses what no guild may be called. `renamed`: may change the capitals of its
    /// own name.
    std::string newName(GameService& service, std::string_view name, const Guild* renamed = nullptr);

    /// Three are always there.
    void begin(const GameService& service);
    /// Each second, members hear where the others are, who still waits is let in where everybody may join, or by villagers
    /// after a while, these make somebody an elder, and somebody else leads a guild whose master stays away.
    void update(GameService& service);
    /// Of players who no longer exist, nothing is left.
    void removeDeletedPlayers(GameService& service);
    /// For good.
    void dissolve(GameService& service, Guild& guild);

    FIELDS(guilds, last, storages)

private:
    double next_ = 0; // update, by Time::real()
};

/// A player in his guild.
struct Membership
{
    Guild& guild;
    Guild::Member& own;

    /// Also of who waits to be let in. Refuses who has no guild.
    static Membership of(const Player& player);
    /// Refuses who is not in it yet.
    static Membership ofMember(const Player& player);
    /// Refuses who is neither its master nor an elder.
    static Membership ofLeader(const Player& player);
    static Membership ofMaster(const Player& player);
    /// Where a villager leads, who never does anything, elders do what only the master may elsewhere. Refuses others.
    static Membership inMastersPlace(const Player& player);
};

std::string nameOf(const GameService& service, const Guild::Member& member);

/// The number of the zone, where each guild has its own; or else 0.
int32_t ownZoneOfGuild(const Player& player, const _TABLE_ZONE& zone);
/// Whoever waits to be let in is in none.
bool areInOneGuild(const Player& one, const Player& other);
/// Puts what his guild knows of him into the player's record. Who is in none has an empty one.
void readGuild(Player& player);
/// The same for all members, or one; everybody sees the new name or mark.
void showGuild(GameService& service, const Guild& guild);
void showGuild(Player& player);
/// He does not play any more: nobody in his guild sees him on the map.
void leaveMap(const Player& player);
/// Of whoever has left: neither the guild nor the player knows of the other any more.
void leaveGuild(GameService& service, Guild& guild, uint32_t player);

/// A sample character leads one, with others whom he knows.
void leadGuild(Player& player);
} // namespace server

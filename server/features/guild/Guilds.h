#pragma once

#include "engine/DateTime.h"
#include "engine/Fields.h"
#include "net/protocol/Enums.h"
#include "server/features/guild/GuildStorage.h"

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

/// Return code for a request about a player who is no longer a member.
constexpr int32_t memberIsGone = -21031;

/// A guild with its members and progress, but without its storage and manor.
struct Guild
{
    /// A member, or an applicant (grade AWAITER).
    struct Member
    {
        uint32_t player = 0;
        eMUNPAGRADE grade{};
        DateTime since;               // time of joining or applying
        int32_t points = 0, gold = 0; // donated in total
        DateTime attended;
        DateTime rewarded; // for the attendance of the previous day
        int32_t rewards = 0;
        // For NPC members (villagers), whose id belongs to no player:
        std::string name;
        eCLASS wclass{};
        int32_t level = 0;

        bool isMember() const { return grade >= eMUNPAGRADE::eMUNPAGRADE_NORMAL; }
        bool isVillager() const { return !name.empty(); }
        /// Returns the amount that Guild::gone grows by when this member or applicant leaves.
        int32_t departureWeight() const { return isMember() ? 2 : 1; }

        FIELDS(player, grade, since, points, gold, attended, rewarded, rewards, name, wclass, level)
    };
    struct Event
    {
        uint32_t player = 0;
        std::string name;
        int32_t type = 0; // number of its text
        std::vector<std::string> values;
        DateTime time;

        FIELDS(player, name, type, values, time)
    };

    /// A member expelled by the leaders, or an applicant rejected by an elder of an NPC guild.
    struct Removal
    {
        uint32_t player = 0;
        DateTime time;

        FIELDS(player, time)
    };

    /// A player on the guild's list of enemies.
    struct Wanted
    {
        uint32_t player = 0;
        std::vector<uint32_t> askedBy;
        bool isHunted = false; // approved by the leaders

        FIELDS(player, askedBy, isHunted)
    };

    /// Participation in guild wars: see GuildWar.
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
        std::vector<Past> log;   // the latest last
        bool isAlwaysIn = false; // takes part every day without signing up

        // The latest sign-up:
        DateTime day;
        uint32_t opponent = 0;        // 0: not matched yet
        int32_t side = 0, battle = 0; // side in the battle, 1 or 2; number of the battle
        bool isOver = false;
        eMUNPA_ARENA told{}; // state that members have been notified of

        FIELDS(log, isAlwaysIn, day, opponent, side, battle, isOver)
    };

    /// Progress in the guild dungeon: see GuildDungeon.
    struct Vault
    {
        struct Damage
        {
            uint32_t player = 0;
            int32_t damage = 0;

            FIELDS(player, damage)
        };
        int32_t level = 1; // of the next boss
        DateTime gaveWay;  // last time that a surviving boss lowered the level

        // Since the latest opening:
        DateTime opening;
        bool hasFallen = false; // the boss of the previous level is dead
        int32_t wounds = 0;     // damage of the current boss
        std::vector<Damage> damages;
        int32_t told = 0; // state that members have been notified of

        FIELDS(level, gaveWay, opening, hasFallen, wounds, damages)
    };

    uint32_t id = 0;
    std::string name, mark, notice;
    int32_t level = 1, exp = 0, points = 0, gold = 0;
    bool isOpen = false; // accepts all applicants; otherwise the leaders decide
    DateTime founded;
    std::vector<Member> members;
    std::vector<Event> log; // the latest last
    War war;
    Vault vault;
    std::vector<int32_t> skills; // levels of the learned skills
    std::vector<Wanted> wanted;
    std::vector<Removal> removals; // of the last day

    // Members who signed in on `attendDay`, and on the day before it.
    DateTime attendDay;
    int32_t attendedToday = 0, attendedBefore = 0;
    /// If a new day has begun, sets `attendedBefore` to yesterday's attendance count, and resets `attendedToday`.
    void startDay(DateTime now);

    int32_t gone = 0; // sum of Member::departureWeight() of former members and applicants

    /// Returns the member or applicant, or null.
    Member* find(uint32_t player);
    const Member& master() const;
    int32_t memberCount() const; // without applicants
    /// Whether the guild has members other than NPCs.
    bool hasPlayers() const;
    /// Returns the members online.
    std::vector<Player*> playing(const GameService& service) const;
    /// Pays from the guild's funds, and logs `player` as the payer. Throws Refusal if the funds are too low.
    void pay(const Player& player, int32_t price, int32_t priceInPoints = 0);
    void pay(const GameService& service, const Member& member, int32_t price, int32_t priceInPoints = 0);
    void tell(const Player& player, int32_t type, std::vector<std::string> values = {});
    /// Writes a log entry about a member, who may be an NPC.
    void tell(const GameService& service, const Member& member, int32_t type, std::vector<std::string> values = {});
    /// Writes a log entry without a member. Replaces the latest entry if that has the same type.
    void tell(const GameService& service, int32_t type, std::vector<std::string> values = {});
    /// Makes the applicant `player` a member, and removes the player from the guild's list of enemies.
    void admit(Player& player);
    /// Returns the total battle power of the members, except NPCs.
    int32_t power(const GameService& service) const;

    /// Returns a version number of the log, by which clients detect new entries.
    int64_t stateOfLog() const;
    /// Returns a number that grows with each application and each departure of a member, so that clients can mark the member
    /// page. The withdrawal of an application does not change it.
    int64_t stateOfMembers() const { return std::ssize(members) + gone; }

    FIELDS(id, name, mark, notice, level, exp, points, gold, isOpen, founded, members, log, war, vault, skills, wanted,
           removals, attendDay, attendedToday, attendedBefore, gone)

private:
    void write(Event event);
};

/// All guilds of the service, saved with its players.
struct Guilds
{
    std::vector<Guild> guilds;
    uint32_t last = 0; // id of the newest guild
    std::vector<GuildStorage> storages;

    static Guilds& of(const GameService& service);
    Guild* find(uint32_t id);
    /// Returns the guild. Throws Refusal for an unknown id.
    Guild& get(uint32_t id);
    /// Returns the guild with the request's "munpaid", or null.
    Guild* find(const Json& request);
    /// Returns the guild with the request's "munpaid". Throws Refusal for an unknown id.
    Guild& get(const Json& request);
    /// Returns the guild with the request's "munpaid" if a character of the caller's account is a member. Otherwise returns
    /// null.
    Guild* findOwn(const GameService& service, const WebRequest& call, const Json& request);
    /// As findOwn(), but throws Refusal instead of returning null.
    Guild& getOwn(const GameService& service, const WebRequest& call, const Json& request);
    Guild* byName(const std::string& name);
    /// Returns the guild that the player belongs to or has applied to, or null.
    Guild* ofPlayer(uint32_t player);
    /// Checks a new guild name, and returns it without surrounding blanks. Throws Refusal for names that are taken or not
    /// allowed. `renamed`: the guild that gets the name, or null for a new guild.
    std::string newName(GameService& service, std::string_view name, const Guild* renamed = nullptr);

    /// Creates the three NPC guilds when the service starts for the first time.
    void begin(const GameService& service);
    /// Updates the guilds with their wars, manors and dungeons, once a second. Call continuously.
    void update(GameService& service);
    /// Removes deleted players from all guilds.
    void removeDeletedPlayers(GameService& service);
    /// Deletes the guild and its storage for good.
    void dissolve(GameService& service, Guild& guild);

    FIELDS(guilds, last, storages)

private:
    double next_ = 0; // next update, in Time::real()
};

/// A player's guild, with the player's entry as a member or applicant.
struct Membership
{
    Guild& guild;
    Guild::Member& own;

    /// Returns the player's guild, also for an applicant. Throws Refusal for players without a guild.
    static Membership of(const Player& player);
    /// Returns the player's guild. Throws Refusal for applicants, and for players without a guild.
    static Membership ofMember(const Player& player);
    /// Returns the player's guild. Throws Refusal unless the player is the master or an elder.
    static Membership ofLeader(const Player& player);
    static Membership ofMaster(const Player& player);
    /// Returns the player's guild. Throws Refusal unless the player is the master or, in an NPC guild, an elder.
    static Membership inMastersPlace(const Player& player);
};

std::string nameOf(const GameService& service, const Guild::Member& member);
/// Returns the name of the guild that the player belongs to or has applied to. Empty without a guild.
std::string guildNameOf(const GameService& service, uint32_t player);

/// Returns the instance number of `zone` for the player's guild. 0 if `zone` is no manor or guild dungeon, or if the player is
/// not a member of a guild.
int32_t ownZoneOfGuild(const Player& player, const _TABLE_ZONE& zone);
/// Whether both players are members of the same guild. False if one of them is only an applicant.
bool areInOneGuild(const Player& one, const Player& other);
/// Copies the guild's data into the player's record. Without a guild, clears this part of the record.
void readGuild(Player& player);
/// Updates the records of all members and applicants, as showGuild(Player&) does.
void showGuild(GameService& service, const Guild& guild);
/// Updates the player's record after a change of the guild. If the player is online, also notifies all players in
/// `player.zone()`.
void showGuild(Player& player);
/// Removes a player from the maps of guild members, at logout.
void leaveMap(const Player& player);
/// Removes a player from the guild, and the guild from the player's record.
void leaveGuild(GameService& service, Guild& guild, uint32_t player);

/// Gives a sample character a guild with some members.
void leadGuild(Player& player);
} // namespace server

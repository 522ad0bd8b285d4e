#pragma once

#include "engine/DateTime.h"
#include "engine/Fields.h"
#include "server/features/arena/Arenas.h"
#include "server/features/guild/Guilds.h"
#include "server/features/guild/Manors.h"
#include "server/features/shop/Exchange.h"
#include "server/features/social/Couples.h"
#include "server/features/social/InvitationGuard.h"
#include "server/features/social/Mentors.h"
#include "server/world/MovementCheck.h"

#include <algorithm>
#include <array>
#include <cstdint>
#include <deque>
#include <functional>
#include <vector>

class Json;

namespace server
{
struct Character;
class GameService;
class Player;

/// A friendship, or a friend request.
struct Friendship
{
    std::array<uint32_t, 2> players{}; // the first one sent the request
    bool isMutual = false;             // accepted by the other one
    DateTime since;

    FIELDS(players, isMutual, since)
};

/// A heart: a gift that a player can send to each friend once a day. Kept when the friendship ends, so that a new friendship
/// does not permit a second heart on the same day.
struct Heart
{
    uint32_t from = 0, to = 0;
    DateTime time;

    FIELDS(from, to, time)
};

/// A PvP kill. The killer counts as an enemy of the victim until forgiven.
struct Defeat
{
    uint32_t killer = 0, victim = 0;
    DateTime time;
    bool isForgiven = false;

    FIELDS(killer, victim, time, isForgiven)
};

/// Result of a faction war.
struct FactionWar
{
    DateTime day;
    eFACTION winner{};
    std::string bestFighter; // of the winning side
    int32_t level = 0;       // of the best fighter

    FIELDS(day, winner, bestFighter, level)
};

/// An item, skill level or quest progress that a character has lost because the game tables changed. Kept so that it can be
/// restored.
struct LostThing
{
    uint32_t owner = 0;
    _ITEM_DATA item;
    int32_t skill = 0;
    _QUEST_DATA quest;

    FIELDS(owner, item, skill, quest)
};

/// State of a raid giant, with the damage that players have dealt to it.
struct Giant
{
    struct Damage
    {
        uint32_t player = 0;
        int32_t today = 0, before = 0; // before: earlier in this week

        FIELDS(player, today, before)
    };
    int32_t grave = 0; // zone id
    DateTime day;      // of the latest opening
    int32_t health = 0;
    std::vector<Damage> damages;

    FIELDS(grave, day, health, damages)
};

/// Data outside the player records, such as friendships, guilds and arenas.
struct SharedState
{
    std::vector<Friendship> friendships;
    std::vector<Heart> hearts;   // of the last day
    std::vector<Defeat> defeats; // the latest last
    Couples couples;
    Guilds guilds;
    Mentors mentors;
    Arenas arenas;
    InvitationGuard invitationGuard; // not saved, nor is movementCheck
    MovementCheck movementCheck;
    std::vector<FactionWar> factionWars; // the latest last
    std::vector<LostThing> lostThings;
    std::deque<Giant> giants; // a deque keeps references valid
    DateTime pauseEnded;      // first login after days without players

    // Saved as parts with other names:
    Exchange exchange;
    Manors manors;

    bool areFriends(const Player& one, const Player& other) const;
    void defeated(const Player& killer, const Player& victim);
    /// If no player has been online for ten days, makes staysAway() count absences only from now on. Call at each login.
    void endPause(const GameService& service);
    /// Removes most data of deleted players, such as their friendships, guild memberships and exchange offers. Keeps some, such
    /// as their arena fights.
    void removeDeletedPlayers(GameService& service);

    FIELDS(friendships, hearts, defeats, couples, guilds, mentors, arenas, factionWars, lostThings, giants, pauseEnded)
};

/// Of the entries that match `condition`, keeps only the last `most`. Calls `forget` for each removed entry.
template <class Entries, class Condition>
void keepLast(ptrdiff_t most, Entries& entries, Condition condition,
              const std::function<void(const typename Entries::value_type&)>& forget = {})
{
    ptrdiff_t tooMany = std::ranges::count_if(entries, condition) - most;
    std::erase_if(entries, [&](const auto& entry) {
        const bool goes = tooMany > 0 && condition(entry) && tooMany-- > 0;
        if (goes && forget) forget(entry);
        return goes;
    });
}

/// Whether the character belongs to a player, and not to an NPC, such as a master of the single arena.
bool isPerson(const Player& player);
/// Whether the character has ever entered the game.
bool hasPlayed(const Player& player);
/// Returns the player with the request's "playerid". Throws Refusal if there is none.
Player& playerOf(GameService& service, const Json& request);
/// Notifies `other` of a friend, partner or guild request from `player`, or of the answer to a friend request.
void notifyOfRequest(const Player& player, Player& other);
/// Returns the characters other than `player` that match `condition`. Omits characters that are banned or to be deleted, and
/// those that `player` has blocked or that have blocked `player`.
std::vector<const Character*> others(const Player& player, const std::function<bool(const Character&)>& condition);
/// Returns the time of the last visit, or the current time if the player is online.
DateTime lastSeen(const Player& player);
DateTime lastSeen(const GameService& service, const Character& character);
/// Returns the time of the last visit in UTC.
DateTime lastSeenUtc(const Player& player);
DateTime lastSeenUtc(const Character& character);
/// Converts a time of the last visit from UTC to Time::real().
double realTimeOf(DateTime lastSeenUtc);
/// Absence after which a player counts as inactive. An inactive guild master, for example, can be replaced.
constexpr TimeSpan longAbsence = TimeSpan::days(14);
bool staysAway(const GameService& service, const Character& character, TimeSpan after = longAbsence);

/// Gives a sample character friends and enemies.
void meetOthers(Player& player);
} // namespace server

#pragma once

#include "engine/DateTime.h"
#include "engine/Fields.h"
#include "server/Arenas.h"
#include "server/Couples.h"
#include "server/Exchange.h"
#include "server/Guilds.h"
#include "server/InvitationGuard.h"
#include "server/Manors.h"
#include "server/Mentors.h"
#include "server/MovementCheck.h"

#include <algorithm>
#include <array>
#include <cstdint>
#include <deque>
#include <functional>
#include <vector>

class Json;

namespace server
{
class GameService;
class Player;

/// Two players who are friends, or of whom one wants that.
struct Friendship
{
    std::array<uint32_t, 2> players{}; // the first one has asked
    bool isMutual = false;             // the other one has agreed
    DateTime since;

    FIELDS(players, isMutual, since)
};

/// The last one from one player to another. Who parts and becomes friends again does not get another one for that.
struct Heart
{
    uint32_t from = 0, to = 0;
    DateTime time;

    FIELDS(from, to, time)
};

/// One player has killed another, who counts him among his enemies until he forgives him.
struct Defeat
{
    uint32_t killer = 0, victim = 0;
    DateTime time;
    bool isForgiven = false;

    FIELDS(killer, victim, time, isForgiven)
};

/// How a war of the factions has ended.
struct FactionWar
{
    DateTime day;
    eFACTION winner{};
    std::string bestFighter; // of the victors
    int32_t level = 0;       // his

    FIELDS(day, winner, bestFighter, level)
};

/// A thing, a level of a skill, or how far somebody was with a quest, that the tables know no more. Its owner has it again
/// once they do.
struct LostThing
{
    uint32_t owner = 0;
    _ITEM_DATA item;
    int32_t skill = 0;
    _QUEST_DATA quest;

    FIELDS(owner, item, skill, quest)
};

/// A giant keeps his wounds until his grave closes, also when the service stops meanwhile.
struct Giant
{
    struct Damage
    {
        uint32_t player = 0;
        int32_t today = 0, before = 0; // before: earlier in this week

        FIELDS(player, today, before)
    };
    int32_t grave = 0; // the zone
    DateTime day;      // of its last opening
    int32_t health = 0;
    std::vector<Damage> damages;

    FIELDS(grave, day, health, damages)
};

/// What players are to each other. It is saved with them: each field is a part of its own.
struct SharedState
{
    std::vector<Friendship> friendships;
    std::vector<Heart> hearts;   // of a day; older ones do not matter
    std::vector<Defeat> defeats; // the latest last
    Couples couples;
    Guilds guilds;
    Mentors mentors;
    Arenas arenas;
    InvitationGuard invitationGuard; // which are not saved, nor are the steps
    MovementCheck movementCheck;
    std::vector<FactionWar> factionWars; // the latest last
    std::vector<LostThing> lostThings;
    std::deque<Giant> giants; // each stays where it is
    DateTime pauseEnded;      // when somebody came after days without anybody

    // Their parts have other names.
    Exchange exchange;
    Manors manors;

    bool areFriends(const Player& one, const Player& other) const;
    void defeated(const Player& killer, const Player& victim);
    /// Somebody signs in. Who was away while all were, as on holiday or while the service was off, has missed nothing.
    void endPause(const GameService& service);
    /// Of players who no longer exist, nothing is left but what they have done.
    void removeDeletedPlayers(GameService& service);

    FIELDS(friendships, hearts, defeats, couples, guilds, mentors, arenas, factionWars, lostThings, giants, pauseEnded)
};

/// Of those entries that the condition holds for, only the last ones stay. `forget` gets each of the others.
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

/// False as long as nobody has ever played it, as the masters of the single arena. Whoever lists players asks this, unless
/// masters belong in the list, too.
bool isPerson(const Player& player);
/// Somebody has entered the game with it.
bool hasPlayed(const Player& player);
/// By the "playerid" of a web request.
Player& playerOf(GameService& service, const Json& request);
/// He wants to be the other one's friend, or partner, or in his guild, or has answered him: that one's client looks at once
/// who does. An earlier one shows nothing.
void notifyOfRequest(const Player& player, Player& other);
/// Those that the condition holds for, and who have not blocked the player.
std::vector<Player*> others(const Player& player, const std::function<bool(const Player&)>& condition);
/// Now, for who is playing.
DateTime lastSeen(const Player& player);
/// The same on the device's clock.
DateTime lastSeenUtc(const Player& player);
/// For so long that others decide without him.
constexpr TimeSpan longAbsence = TimeSpan::days(14);
bool staysAway(const Player& player, TimeSpan after = longAbsence);

/// A sample character gets friends and enemies.
void meetOthers(Player& player);
} // namespace server

#pragma once

#include "features/arena/ArenaLogs.h"
#include "net/protocol/records/User.h"

#include <cstdint>
#include <map>
#include <set>
#include <vector>

class Json;

namespace server
{
struct Character;
class GameService;
class Player;

/// Data of the arenas: challenges, past fights, and the ranking of the single arena. Each player's latest fight comes last.
struct Arenas
{
    static constexpr ptrdiff_t remembered = 100; // fights per player and arena

    std::vector<ArenaLogData> singleFights;
    std::vector<ArenaLogLeagueData> teamMatches; // one entry per player
    std::vector<uint32_t> ranking;               // player ids of the single arena, the best first

    struct Challenge
    {
        uint32_t opponent = 0;
        std::set<uint32_t> awaited; // players whose data the challenger's client has not loaded yet
        double begun = 0;           // in Time::real()
        bool isOver = false;
    };
    std::map<uint32_t, Challenge> challenges; // the latest one of each player, in the single arena

    /// Removes deleted players from the ranking. Their fights are kept.
    void removeDeletedPlayers(const GameService& service);

    FIELDS(singleFights, teamMatches, ranking)
};

/// Whether the zone type is the single or the team arena.
constexpr bool isArena(eZONETYPE type)
{
    return type == eZONETYPE::ZONETYPE_ARENA || type == eZONETYPE::ZONETYPE_ARENA_3VS3;
}

/// Returns the player's record for this arena, with the current name, level and battle power. Creates the record if there is
/// none.
_ARENA_DATA& arenaRecord(Player& player, eZONETYPE arena);
/// Returns a copy of the character's record for this arena. Without a record, returns a new one. For characters that are not
/// loaded, the rank may be outdated.
_ARENA_DATA arenaRecord(const Character& character, eZONETYPE arena);
/// Returns the player's record for this arena, or null if there is none.
const _ARENA_DATA* findArenaRecord(const _USER_DATA& player, eZONETYPE arena);
/// Converts an arena record to the format of the web API.
Json describe(const _ARENA_DATA& record);
/// Converts the records to the format of the web API.
Json describe(const GameService& service, const std::vector<_ARENA_DATA>& records);
} // namespace server

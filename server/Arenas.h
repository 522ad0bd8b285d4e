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
class GameService;
class Player;

/// What has been fought in the arenas, the latest last.
struct Arenas
{
    static constexpr ptrdiff_t remembered = 100; // fights of each player, in each arena

    std::vector<ArenaLogData> singleFights;
    std::vector<ArenaLogLeagueData> teamMatches; // one entry for each player
    std::vector<uint32_t> ranking;               // of the single arena, the best first

    struct Challenge
    {
        uint32_t opponent = 0;
        std::set<uint32_t> awaited; // of the two, those whom his client does not know yet
        double begun = 0;           // by Time::real()
        bool isOver = false;
    };
    std::map<uint32_t, Challenge> challenges; // the last one of each player, in the single arena

    /// Of players who no longer exist, only their fights are left.
    void removeDeletedPlayers(const GameService& service);

    FIELDS(singleFights, teamMatches, ranking)
};

/// The single arena or that of the teams: there are no others.
constexpr bool isArena(eZONETYPE type)
{
    return type == eZONETYPE::ZONETYPE_ARENA || type == eZONETYPE::ZONETYPE_ARENA_3VS3;
}

/// What a player has reached in it. Before the first fight it has his name, and nothing else.
_ARENA_DATA& arenaRecord(Player& player, eZONETYPE arena);
/// Null before the first one is made.
const _ARENA_DATA* findArenaRecord(const _USER_DATA& player, eZONETYPE arena);
/// As the web API has it.
Json describe(const _ARENA_DATA& record);
Json describe(const std::vector<Player*>& players, eZONETYPE arena);
} // namespace server

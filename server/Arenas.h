#pragma once

#include "features/arena/ArenaLogs.h"
#include "net/protocol/records/User.h"

#include <vector>

namespace server
{
class Player;

/// What has been fought in the arenas, the latest last.
struct Arenas
{
    std::vector<ArenaLogData> singleFights;
    std::vector<ArenaLogLeagueData> teamMatches; // one entry for each player

    FIELDS(singleFights, teamMatches)
};

/// What a player has reached in the single arena (ZONETYPE_ARENA) or in that of the teams (ZONETYPE_ARENA_3VS3). Before
/// the first fight it has his name, and nothing else.
_ARENA_DATA& arenaRecord(Player& player, eZONETYPE arena);
} // namespace server

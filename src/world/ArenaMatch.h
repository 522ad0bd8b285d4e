#pragma once

#include "engine/Enum.h"
#include "features/arena/ArenaPlayer.h"
#include "net/protocol/records/Groups.h"

#include <optional>

/// State of the player's arena match: its type and the teams. ArenaManager moves the player into the arena and back.
class ArenaMatch
{
public:
    enum class ARENATYPE { NONE, SINGLE, TEAM };
    MEMBER_ENUM(TeamColor, int32_t, Red, Blue, None)
    static constexpr int32_t MYID = ArenaPlayer::MYID, TARGETID = ArenaPlayer::TARGETID;
    static constexpr int32_t SINGLEZONEID = 901, ZONEID = 902;

    inline static ARENATYPE arenaType = ARENATYPE::NONE; // current arena of the player
    inline static bool isInBattle = false;

    // ---- The teams
    inline static std::optional<_PARTY_ARENA> myArenaParty, duelArenaParty;
    inline static TeamColor teamColorMy = TeamColor::Red, teamColorEnemy = TeamColor::Red;
    static bool IsMyArenaParty(uint32_t playerid);
    static TeamColor GetTeamColor(uint32_t playerid) { return IsMyArenaParty(playerid) ? teamColorMy : teamColorEnemy; }
};

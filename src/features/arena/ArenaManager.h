#pragma once

#include "core/MonoSingleton.h"
#include "engine/Callback.h"
#include "engine/Math.h"
#include "features/arena/ArenaLogs.h"
#include "net/protocol/records/User.h"
#include "world/ArenaMatch.h"

#include <array>
#include <string>
#include <vector>

class Label;
class Sprite;
struct _PACKET_RESPONSE_ARENA_RE_ENTER_INFO;
struct _PACKET_RESPONSE_RE_JOIN_ARENA_PARTY;
struct _PACKET_SEND_ARENA_PLAYTIME;

/// Converts an arena record from the web API. Remembers computer-controlled fighters for ArenaManager::IsMaster().
_ARENA_DATA toArenaData(const class Json& json);

/// Manager of the player's matches in the single and the team arena: enters and leaves the arenas, and handles notifications
/// about matches.
class ArenaManager : public MonoSingleton<ArenaManager>, public ArenaMatch
{
public:
    // ---- The player's records, one for each arena
    static _ARENA_DATA ArenaSingleData() { return GetArenaData(eZONETYPE::ZONETYPE_ARENA); }
    static _ARENA_DATA ArenaTeamData() { return GetArenaData(eZONETYPE::ZONETYPE_ARENA_3VS3); }
    /// Returns the player's record of an arena; empty if there is none.
    static _ARENA_DATA GetArenaData(eZONETYPE zonetype);
    /// Stores the player's record of an arena.
    static void SetArenaData(eZONETYPE zonetype, const _ARENA_DATA& arenadata);
    /// Copies current data of the player, such as name and level, into `own`.
    static void DescribePlayer(_ARENA_DATA& own);
    /// Whether a player is known to be a computer-controlled fighter.
    static bool IsMaster(uint32_t playerid);
    /// Shows a league, or that there is none. All widgets are optional.
    static void SetArenaInfo(int32_t league, const Ref<Sprite>& spriteLeague, const Ref<Label>& labelLeague,
                             const Ref<Sprite>& spriteNoLeague);

    // ---- Match history
    void GetArenaSingleLog(Callback<void(const std::vector<ArenaLogData>&)> ret);
    void GetArenaTeamLog(Callback<void(const std::vector<ArenaLogLeagueData>&)> ret);
    int32_t ArenaSingleCount() const { return arenaSingleCount; } // number of the player's challenges
    int32_t ArenaTeamCount() const { return arenaTeamCount; }
    std::vector<eGAME_RESULT> arenaArrangementResult; // results of the placement matches

    // ---- Single arena
    /// Challenges a player.
    void ReqEnterArena(const _ARENA_DATA& arenadata);
    void ExitArenaSingle();

    // ---- Team arena: ArenaTeam.cpp
    static constexpr int32_t firstPoints = 1000; // rating before the first match
    static constexpr std::array<Color, 2> teamColor{{{0.934f, 0.251f, 0.172f}, {0.628f, 0.873f, 0.993f}}};

    /// Synchronises the player's arena match, arena party and match history with the server, for example after a reconnect.
    void CheckArenaParty();
    void ReEnterArena();
    void ExitArenaTeam();
    void ExitArenaParty();

    // Notifications
    void ReceiveMatchInfo(int32_t team, const _PARTY_ARENA& party);
    void ReceiveArenaPartyUpdate(const _PARTY_ARENA& party, int32_t state);
    /// Stores the two parties of a team match as the player's own party and the opponents.
    void ReceiveArenaPartyInfo(const std::array<_PARTY_ARENA, 2>& parties);
    void ReceiveArenaPartyDie(int32_t attackid, int32_t deadid, int32_t pointBlue, int32_t pointRed);
    void ReceiveArenaPartyDisperse(bool withdraw);
    void ReceiveArenaTeamResult(eGAME_RESULT result, const _ARENA_DATA& newData);
    void ReceiveArenaTeamStart();
    void ReceiveArenaPlayTime(const Held<_PACKET_SEND_ARENA_PLAYTIME>& packet);
    void CreateArenaBuff(int32_t buffid);
    void GetBuff(int32_t buffid, int32_t playerid, int32_t time);

private:
    void SetTeams(int32_t team);
    Task WaitEnterArena();
    void ChangeArenaZone(Action ret);
    /// Sets the action for the next time that the player joins a zone. The action runs only if this is the zone of the team
    /// arena.
    void AfterJoining(Action action);
    void ArenaJoined();
    void RequestRejoinArenaParty();
    void LeaveEmptyArena();
    void AskAboutParty();
    int32_t OnRejoin(const Held<_PACKET_RESPONSE_RE_JOIN_ARENA_PARTY>& reply);
    void RequestArenaReEnterInfo();
    int32_t OnReEnterInfo(const Held<_PACKET_RESPONSE_ARENA_RE_ENTER_INFO>& reply);
    void DeleteOtherPlayer();

    int32_t arenaSingleCount = 0, arenaTeamCount = 0;
    Action onArenaJoined_;
};

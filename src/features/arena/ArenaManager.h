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

/// An arena record as the web API has it.
_ARENA_DATA toArenaData(const class Json& json);

/// The matches of the player, alone and in a team. The windows of the arenas show its state, and keep none themselves.
class ArenaManager : public MonoSingleton<ArenaManager>, public ArenaMatch
{
public:
    // ---- The player's records, one for each arena
    static _ARENA_DATA ArenaSingleData() { return GetArenaData(eZONETYPE::ZONETYPE_ARENA); }
    static _ARENA_DATA ArenaTeamData() { return GetArenaData(eZONETYPE::ZONETYPE_ARENA_3VS3); }
    /// An empty one when there is none.
    static _ARENA_DATA GetArenaData(eZONETYPE zonetype);
    /// Takes the place of the record of that arena.
    static void SetArenaData(eZONETYPE zonetype, const _ARENA_DATA& arenadata);
    /// Writes into a record of the player what he is like now: his name, level, class and battle power.
    static void DescribePlayer(_ARENA_DATA& own);
    /// Nobody plays him. The lists of the single arena have told it.
    static bool IsMaster(uint32_t playerid);
    /// Shows a league, or that there is none. Each widget may be missing.
    static void SetArenaInfo(int32_t league, const Ref<Sprite>& spriteLeague, const Ref<Label>& labelLeague,
                             const Ref<Sprite>& spriteNoLeague);

    // ---- What has been fought
    void GetArenaSingleLog(Callback<void(const std::vector<ArenaLogData>&)> ret);
    void GetArenaTeamLog(Callback<void(const std::vector<ArenaLogLeagueData>&)> ret);
    int32_t ArenaSingleCount() const { return arenaSingleCount; } // challenges of the player
    int32_t ArenaTeamCount() const { return arenaTeamCount; }
    std::vector<eGAME_RESULT> arenaArrangementResult; // of the matches that decide about the first league

    // ---- The single arena
    /// Challenges this player.
    void ReqEnterArena(const _ARENA_DATA& arenadata);
    void ExitArenaSingle();

    // ---- The team arena: ArenaTeam.cpp
    static constexpr int32_t firstPoints = 1000; // of who has never been there
    static constexpr std::array<Color, 2> teamColor{{{0.934f, 0.251f, 0.172f}, {0.628f, 0.873f, 0.993f}}};

    /// After each login, and when the lobby opens during a match.
    void CheckArenaParty();
    /// The player returns to a match that still goes on.
    void ReEnterArena();
    void ExitArenaTeam();
    void ExitArenaParty();

    // What the server tells
    void ReceiveMatchInfo(int32_t team, const _PARTY_ARENA& party);
    void ReceiveArenaPartyUpdate(const _PARTY_ARENA& party, int32_t state);
    /// Which of them is the player's own shows in their records.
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
    /// Only when the arena has been joined: the server may refuse the way there.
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

#pragma once

#include "core/MonoSingleton.h"
#include "engine/Slots.h"
#include "engine/Unbuilt.h"
#include "net/protocol/records/Groups.h"
#include "net/protocol/records/User.h"

#include <array>

struct _PACKET_SEND_ARENA_PLAYTIME;

/// The matches of the player, alone and in a team.
class ArenaManager : public MonoSingleton<ArenaManager>
{
public:
    enum class ARENATYPE { NONE, SINGLE, TEAM };
    inline static ARENATYPE arenaType = ARENATYPE::NONE; // where the player is
    static constexpr int32_t MYID = 1'000'001;           // of his fighter when he is alone
    inline static bool isInBattle = false;
    bool IsMyArenaParty(uint32_t playerid) const { UNBUILT(); }

    _ARENA_DATA ArenaSingleData, ArenaTeamData;

    void CheckArenaParty() { UNBUILT(); }
    /// The player returns to a match in a team that still goes on.
    void ReEnterArena() { UNBUILT(); }
    void ReceiveMatchInfo(int32_t team, const _PARTY_ARENA& party) { UNBUILT(); }
    void ReceiveArenaPartyUpdate(const _PARTY_ARENA& party, int32_t state) { UNBUILT(); }
    void ReceiveArenaPartyInfo(const std::array<_PARTY_ARENA, 2>& partyInfo) { UNBUILT(); }
    void ReceiveArenaPartyDie(int32_t attackid, int32_t deadid, int32_t pointBlue, int32_t pointRed) { UNBUILT(); }
    void ReceiveArenaPartyDisperse(bool withdraw) { UNBUILT(); }
    void ReceiveArenaTeamResult(int32_t result, const _ARENA_DATA& arenaData) { UNBUILT(); }
    void ReceiveArenaTeamStart() { UNBUILT(); }
    void ReceiveArenaPlayTime(const Held<_PACKET_SEND_ARENA_PLAYTIME>& push) { UNBUILT(); }
    void CreateArenaBuff(int32_t buffID) { UNBUILT(); }
    void GetBuff(int32_t buffid, int32_t playerid, int32_t time) { UNBUILT(); }
};

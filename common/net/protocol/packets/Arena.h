/*
 * Describes the arena messages as plain structs whose nID is preset to the id constant above them
 * and whose FIELDS line names the members in declaration order. PACKET derives that constant from
 * the class name and has the encoded size compared with a number at compile time, so names and
 * members cannot change on their own. A reply reports its result in nReturnCode, often with
 * _PARTY_ARENA or _ARENA_DATA records, and some notifications bring the same records unasked. The
 * layouts have a fixed size, so arrays and records are on the wire even after a failure.
 */
#pragma once

// The single arena, the team arena with its parties, and the faction dungeon.

#include "engine/Fields.h"
#include "engine/text/UserText.h"
#include "net/protocol/Enums.h"
#include "net/protocol/records/Groups.h"
#include "net/protocol/records/User.h"
#include "net/protocol/records/Values.h"

#include <array>
#include <cstdint>

// ---- Single arena ----------------------------------------------------------------------------------------

constexpr int32_t _PACKET_REQUEST_ENTER_ARENA_ID = 10050; // the request has a return code, too
// Because the nReturnCode member exists, PacketSteps::hasReturnCode is true for this request as
// well. It sits between nID and nPlayerID, so leaving it out would shift the fields after it on
// the wire.
struct _PACKET_REQUEST_ENTER_ARENA
{
    int32_t nID = _PACKET_REQUEST_ENTER_ARENA_ID;
    int32_t nReturnCode = 0;
    int32_t nPlayerID = 0;
    int32_t nDuelPlayerID = 0;
    int32_t nZoneID = 0;

    FIELDS(nID, nReturnCode, nPlayerID, nDuelPlayerID, nZoneID)
};

constexpr int32_t _PACKET_RESPONSE_ENTER_ARENA_ID = 10051;
struct _PACKET_RESPONSE_ENTER_ARENA
{
    int32_t nID = _PACKET_RESPONSE_ENTER_ARENA_ID;
    int32_t nReturnCode = 0;
    int32_t nRuby = 0;
    _POS Pos;

    FIELDS(nID, nReturnCode, nRuby, Pos)
};

// The zone comes before the player here, but last in the request to enter, so set the members by
// name and do not copy one initializer list to the other.
constexpr int32_t _PACKET_REQUEST_ARENA_RESULT_ID = 10052;
struct _PACKET_REQUEST_ARENA_RESULT
{
    int32_t nID = _PACKET_REQUEST_ARENA_RESULT_ID;
    int32_t nZoneID = 0;
    int32_t nPlayerID = 0;
    int32_t nMyRanking = 0;
    int32_t nDuelJob = 0;
    eGENDER eDuelGender{};
    int32_t nDuelLevel = 0;
    int32_t nDuelRanking = 0;
    int32_t nWin = 0;
    FixedUserText<25> szDuelNickName;

    FIELDS(nID, nZoneID, nPlayerID, nMyRanking, nDuelJob, eDuelGender, nDuelLevel, nDuelRanking, nWin, szDuelNickName)
};

// REPONSE is the spelling in both the constant and the class. PACKET joins the class name and _ID,
// so the two can only be renamed together, and a search for _PACKET_RESPONSE_ misses this reply.
constexpr int32_t _PACKET_REPONSE_ARENA_RESULT_ID = 10053;
struct _PACKET_REPONSE_ARENA_RESULT
{
    int32_t nID = _PACKET_REPONSE_ARENA_RESULT_ID;
    int32_t nReturnCode = 0;
    // The unary plus turns the enumerator into a number that can serve as the array length. A new
    // value of TOTAL_ABILITY changes the packet size, and the static_assert in packetType then
    // stops the build until the size given to PACKET agrees.
    std::array<float, +eABILITY::TOTAL_ABILITY> fAbility{};
    _ARENA_DATA ArenaData;

    FIELDS(nID, nReturnCode, fAbility, ArenaData)
};

constexpr int32_t _PACKET_REQUEST_ARENA_LOG_ID = 10054; // unused
struct _PACKET_REQUEST_ARENA_LOG
{
    int32_t nID = _PACKET_REQUEST_ARENA_LOG_ID;
    uint32_t dwPlayerID = 0;

    FIELDS(nID, dwPlayerID)
};

// Has the same id as its request, so the id alone does not tell the two apart. The next pair
// starts at 10055 and not 10056, which makes the following requests odd until the notification
// 10061 shifts them to even again.
constexpr int32_t _PACKET_RESPONSE_ARENA_LOG_ID = 10054; // unused
struct _PACKET_RESPONSE_ARENA_LOG
{
    int32_t nID = _PACKET_RESPONSE_ARENA_LOG_ID;
    int32_t nReturnCode = 0;

    FIELDS(nID, nReturnCode)
};

constexpr int32_t _PACKET_REQUEST_ARENA_REWARD_ID = 10055;
struct _PACKET_REQUEST_ARENA_REWARD
{
    int32_t nID = _PACKET_REQUEST_ARENA_REWARD_ID;
    int32_t nArenaID = 0;

    FIELDS(nID, nArenaID)
};

constexpr int32_t _PACKET_RESPONSE_ARENA_REWARD_ID = 10056;
struct _PACKET_RESPONSE_ARENA_REWARD
{
    int32_t nID = _PACKET_RESPONSE_ARENA_REWARD_ID;
    int32_t nReturnCode = 0;
    _ARENA_DATA ArenaData;

    FIELDS(nID, nReturnCode, ArenaData)
};

// ---- Team arena ------------------------------------------------------------------------------------------

constexpr int32_t _PACKET_REQUEST_ARENA_PARTY_CREATE_ID = 10057;
struct _PACKET_REQUEST_ARENA_PARTY_CREATE
{
    int32_t nID = _PACKET_REQUEST_ARENA_PARTY_CREATE_ID;

    FIELDS(nID)
};

constexpr int32_t _PACKET_RESPONSE_ARENA_PARTY_CREATE_ID = 10058;
struct _PACKET_RESPONSE_ARENA_PARTY_CREATE
{
    int32_t nID = _PACKET_RESPONSE_ARENA_PARTY_CREATE_ID;
    int32_t nReturnCode = 0;
    // Present even when nReturnCode reports a failure, because the layout is fixed; look at the
    // code before using the party. The replies 10060, 10063 and 10065 have the same layout.
    _PARTY_ARENA PartyInfo;

    FIELDS(nID, nReturnCode, PartyInfo)
};

constexpr int32_t _PACKET_REQUEST_ARENA_PARTY_INVITE_ID = 10059;
struct _PACKET_REQUEST_ARENA_PARTY_INVITE
{
    int32_t nID = _PACKET_REQUEST_ARENA_PARTY_INVITE_ID;
    int32_t nPartyID = 0;
    // Player ids are unsigned here but int32_t in the nPlayerID members of other packets, so
    // comparing the two mixes signed and unsigned values.
    uint32_t dwPlayerID = 0;

    FIELDS(nID, nPartyID, dwPlayerID)
};

constexpr int32_t _PACKET_RESPONSE_ARENA_PARTY_INVITE_ID = 10060;
struct _PACKET_RESPONSE_ARENA_PARTY_INVITE
{
    int32_t nID = _PACKET_RESPONSE_ARENA_PARTY_INVITE_ID;
    int32_t nReturnCode = 0;
    _PARTY_ARENA PartyInfo;

    FIELDS(nID, nReturnCode, PartyInfo)
};

// Completes the invitation: the request 10059 names a player, the reply 10060 answers the sender,
// and this notification brings the party. It has no nReturnCode, so setReturnCode leaves it
// unchanged.
constexpr int32_t _PACKET_SEND_ARENA_PARTY_INVITE_ID = 10061;
struct _PACKET_SEND_ARENA_PARTY_INVITE
{
    int32_t nID = _PACKET_SEND_ARENA_PARTY_INVITE_ID;
    _PARTY_ARENA PartyInfo;

    FIELDS(nID, PartyInfo)
};

constexpr int32_t _PACKET_REQUEST_ARENA_PARTY_JOIN_ID = 10062;
struct _PACKET_REQUEST_ARENA_PARTY_JOIN
{
    int32_t nID = _PACKET_REQUEST_ARENA_PARTY_JOIN_ID;
    int32_t nPartyID = 0;

    FIELDS(nID, nPartyID)
};

constexpr int32_t _PACKET_RESPONSE_ARENA_PARTY_JOIN_ID = 10063;
struct _PACKET_RESPONSE_ARENA_PARTY_JOIN
{
    int32_t nID = _PACKET_RESPONSE_ARENA_PARTY_JOIN_ID;
    int32_t nReturnCode = 0;
    _PARTY_ARENA PartyInfo;

    FIELDS(nID, nReturnCode, PartyInfo)
};

// REPLY belongs to the subject here: this packet is a request from the client, and the server's
// reply to it is 10065. Go by the first part of the name when choosing the Kind.
constexpr int32_t _PACKET_REQUEST_ARENA_PARTY_REPLY_ID = 10064;
struct _PACKET_REQUEST_ARENA_PARTY_REPLY
{
    int32_t nID = _PACKET_REQUEST_ARENA_PARTY_REPLY_ID;
    int32_t nPartyID = 0;
    int32_t nAllow = 0;

    FIELDS(nID, nPartyID, nAllow)
};

constexpr int32_t _PACKET_RESPONSE_ARENA_PARTY_REPLY_ID = 10065;
struct _PACKET_RESPONSE_ARENA_PARTY_REPLY
{
    int32_t nID = _PACKET_RESPONSE_ARENA_PARTY_REPLY_ID;
    int32_t nReturnCode = 0;
    _PARTY_ARENA PartyInfo;

    FIELDS(nID, nReturnCode, PartyInfo)
};

// Same members as the invitation 10059 and the leader request 10068: a party and a player. Only
// nID distinguishes the three on the wire.
constexpr int32_t _PACKET_REQUEST_ARENA_PARTY_EXIT_ID = 10066;
struct _PACKET_REQUEST_ARENA_PARTY_EXIT
{
    int32_t nID = _PACKET_REQUEST_ARENA_PARTY_EXIT_ID;
    int32_t nPartyID = 0;
    uint32_t dwPlayerID = 0;

    FIELDS(nID, nPartyID, dwPlayerID)
};

// Brings no _PARTY_ARENA, unlike the replies to create, invite, join and reply, so a changed party
// cannot be read from it.
constexpr int32_t _PACKET_RESPONSE_ARENA_PARTY_EXIT_ID = 10067;
struct _PACKET_RESPONSE_ARENA_PARTY_EXIT
{
    int32_t nID = _PACKET_RESPONSE_ARENA_PARTY_EXIT_ID;
    int32_t nReturnCode = 0;

    FIELDS(nID, nReturnCode)
};

constexpr int32_t _PACKET_REQUEST_ARENA_PARTY_LEADER_ID = 10068;
struct _PACKET_REQUEST_ARENA_PARTY_LEADER
{
    int32_t nID = _PACKET_REQUEST_ARENA_PARTY_LEADER_ID;
    int32_t nPartyID = 0;
    uint32_t dwPlayerID = 0;

    FIELDS(nID, nPartyID, dwPlayerID)
};

constexpr int32_t _PACKET_RESPONSE_ARENA_PARTY_LEADER_ID = 10069;
struct _PACKET_RESPONSE_ARENA_PARTY_LEADER
{
    int32_t nID = _PACKET_RESPONSE_ARENA_PARTY_LEADER_ID;
    int32_t nReturnCode = 0;

    FIELDS(nID, nReturnCode)
};

constexpr int32_t _PACKET_SEND_ARENA_PARTY_KICKOUT_ID = 10070;
struct _PACKET_SEND_ARENA_PARTY_KICKOUT
{
    int32_t nID = _PACKET_SEND_ARENA_PARTY_KICKOUT_ID;

    FIELDS(nID)
};

constexpr int32_t _PACKET_REQUEST_ARENA_PARTY_LIAISE_ID = 10071;
struct _PACKET_REQUEST_ARENA_PARTY_LIAISE
{
    int32_t nID = _PACKET_REQUEST_ARENA_PARTY_LIAISE_ID;
    int32_t nPartyID = 0;

    FIELDS(nID, nPartyID)
};

constexpr int32_t _PACKET_RESPONSE_ARENA_PARTY_LIAISE_ID = 10072;
struct _PACKET_RESPONSE_ARENA_PARTY_LIAISE
{
    int32_t nID = _PACKET_RESPONSE_ARENA_PARTY_LIAISE_ID;
    int32_t nReturnCode = 0;

    FIELDS(nID, nReturnCode)
};

constexpr int32_t _PACKET_SEND_ARENA_PARTY_MATCHDOEN_ID = 10073; // unused
struct _PACKET_SEND_ARENA_PARTY_MATCHDOEN
{
    int32_t nID = _PACKET_SEND_ARENA_PARTY_MATCHDOEN_ID;
    int32_t nReturnCode = 0;

    FIELDS(nID, nReturnCode)
};

constexpr int32_t _PACKET_BROADCAST_ARENA_PARTY_MATCHINFO_ID = 10074;
struct _PACKET_BROADCAST_ARENA_PARTY_MATCHINFO
{
    int32_t nID = _PACKET_BROADCAST_ARENA_PARTY_MATCHINFO_ID;
    int32_t nArenaTeam = 0;
    _PARTY_ARENA DuelPartyInfo;

    FIELDS(nID, nArenaTeam, DuelPartyInfo)
};

constexpr int32_t _PACKET_SEND_ARENA_PARTY_START_ID = 10075;
struct _PACKET_SEND_ARENA_PARTY_START
{
    int32_t nID = _PACKET_SEND_ARENA_PARTY_START_ID;

    FIELDS(nID)
};

// Several result packets have similar names: this one, the unused pair 10079 and 10080,
// ARENA_TEAM_RESULT at 10089 and ARENA_GAME_RESULT at 10103. Their members differ, so a packet
// must be cast to the class that belongs to its id.
constexpr int32_t _PACKET_SEND_ARENA_TEAM_GAME_RESULT_ID = 10076;
struct _PACKET_SEND_ARENA_TEAM_GAME_RESULT
{
    int32_t nID = _PACKET_SEND_ARENA_TEAM_GAME_RESULT_ID;
    int32_t nReturnCode = 0;
    int32_t nResult = 0;
    int32_t nArenaPoint = 0;
    _ARENA_DATA ArenaData;

    FIELDS(nID, nReturnCode, nResult, nArenaPoint, ArenaData)
};

constexpr int32_t _PACKET_REQUEST_ARENA_PARTYMEMBER_FIND_ID = 10077;
struct _PACKET_REQUEST_ARENA_PARTYMEMBER_FIND
{
    int32_t nID = _PACKET_REQUEST_ARENA_PARTYMEMBER_FIND_ID;
    int32_t nType = 0;
    // The array goes out whole, whatever the number of friends: 50 times 4 bytes is 200 bytes in
    // memory. The braces set the entries to 0, so those not written are sent as 0.
    std::array<uint32_t, 50> dwFriendIDs{};

    FIELDS(nID, nType, dwFriendIDs)
};

constexpr int32_t _PACKET_RESPONSE_ARENA_PARTYMEMBER_FIND_ID = 10078;
struct _PACKET_RESPONSE_ARENA_PARTYMEMBER_FIND
{
    int32_t nID = _PACKET_RESPONSE_ARENA_PARTYMEMBER_FIND_ID;
    int32_t nReturnCode = 0;
    int32_t nType = 0;
    // At most 10 records fit, against up to 50 ids in the request, and no count comes with them,
    // so the reader has to tell filled entries from empty ones by their contents.
    std::array<_ARENA_DATA, 10> ArenaInfo;

    FIELDS(nID, nReturnCode, nType, ArenaInfo)
};

constexpr int32_t _PACKET_REQUEST_ARENA_TEAM_GAME_RESULT_ID = 10079; // unused
struct _PACKET_REQUEST_ARENA_TEAM_GAME_RESULT
{
    int32_t nID = _PACKET_REQUEST_ARENA_TEAM_GAME_RESULT_ID;
    int32_t nPartyID = 0;
    int32_t nOtherPartyID = 0;

    FIELDS(nID, nPartyID, nOtherPartyID)
};

constexpr int32_t _PACKET_RESPONSE_ARENA_TEAM_GAME_RESULT_ID = 10080; // unused
struct _PACKET_RESPONSE_ARENA_TEAM_GAME_RESULT
{
    int32_t nID = _PACKET_RESPONSE_ARENA_TEAM_GAME_RESULT_ID;
    int32_t nReturnCode = 0;
    std::array<_ARENA_DATA, 6> ArenaData;

    FIELDS(nID, nReturnCode, ArenaData)
};

constexpr int32_t _PACKET_SEND_ARENA_PLAYTIME_ID = 10081;
struct _PACKET_SEND_ARENA_PLAYTIME
{
    int32_t nID = _PACKET_SEND_ARENA_PLAYTIME_ID;
    float fPlayTime = 0;
    std::array<uint32_t, 6> dwPlayerID{};

    FIELDS(nID, fPlayTime, dwPlayerID)
};

constexpr int32_t _PACKET_SEND_ARENA_PARTY_LIAISE_ID = 10082;
struct _PACKET_SEND_ARENA_PARTY_LIAISE
{
    int32_t nID = _PACKET_SEND_ARENA_PARTY_LIAISE_ID;

    FIELDS(nID)
};

// The first half of the buff exchange: the request carries no data, the reply returns nBuffID, and
// the notification 10085 brings an nBuffID as well. The second half, 10086 to 10088, starts by
// passing an nBuffID to the server.
constexpr int32_t _PACKET_REQUEST_CREATE_ARENA_BUFF_ID = 10083;
struct _PACKET_REQUEST_CREATE_ARENA_BUFF
{
    int32_t nID = _PACKET_REQUEST_CREATE_ARENA_BUFF_ID;

    FIELDS(nID)
};

constexpr int32_t _PACKET_RESPONSE_CREATE_ARENA_BUFF_ID = 10084;
struct _PACKET_RESPONSE_CREATE_ARENA_BUFF
{
    int32_t nID = _PACKET_RESPONSE_CREATE_ARENA_BUFF_ID;
    int32_t nReturnCode = 0;
    int32_t nBuffID = 0;

    FIELDS(nID, nReturnCode, nBuffID)
};

constexpr int32_t _PACKET_SEND_CREATE_ARENA_BUFF_ID = 10085;
struct _PACKET_SEND_CREATE_ARENA_BUFF
{
    int32_t nID = _PACKET_SEND_CREATE_ARENA_BUFF_ID;
    int32_t nBuffID = 0;

    FIELDS(nID, nBuffID)
};

constexpr int32_t _PACKET_REQUEST_GET_ARENA_BUFF_ID = 10086;
struct _PACKET_REQUEST_GET_ARENA_BUFF
{
    int32_t nID = _PACKET_REQUEST_GET_ARENA_BUFF_ID;
    int32_t nBuffID = 0;

    FIELDS(nID, nBuffID)
};

constexpr int32_t _PACKET_RESPONSE_GET_ARENA_BUFF_ID = 10087;
struct _PACKET_RESPONSE_GET_ARENA_BUFF
{
    int32_t nID = _PACKET_RESPONSE_GET_ARENA_BUFF_ID;
    int32_t nReturnCode = 0;

    FIELDS(nID, nReturnCode)
};

// Names the buff by nBuffTableID where the packets before it have nBuffID; do not assume that the
// two numbers are interchangeable. The reply 10087 has just the return code, so player and time
// come from this notification.
constexpr int32_t _PACKET_SEND_GET_ARENA_BUFF_ID = 10088;
struct _PACKET_SEND_GET_ARENA_BUFF
{
    int32_t nID = _PACKET_SEND_GET_ARENA_BUFF_ID;
    int32_t nBuffTableID = 0;
    int32_t nPlayerID = 0;
    int32_t nTime = 0;

    FIELDS(nID, nBuffTableID, nPlayerID, nTime)
};

constexpr int32_t _PACKET_SEND_ARENA_TEAM_RESULT_ID = 10089;
struct _PACKET_SEND_ARENA_TEAM_RESULT
{
    int32_t nID = _PACKET_SEND_ARENA_TEAM_RESULT_ID;
    std::array<_ARENA_DATA, 6> ArenaData;

    FIELDS(nID, ArenaData)
};

constexpr int32_t _PACKET_REQUEST_ARENA_TEAM_READY_ID = 10090;
struct _PACKET_REQUEST_ARENA_TEAM_READY
{
    int32_t nID = _PACKET_REQUEST_ARENA_TEAM_READY_ID;

    FIELDS(nID)
};

constexpr int32_t _PACKET_RESPONSE_ARENA_TEAM_READY_ID = 10091;
struct _PACKET_RESPONSE_ARENA_TEAM_READY
{
    int32_t nID = _PACKET_RESPONSE_ARENA_TEAM_READY_ID;
    int32_t nReturnCode = 0;

    FIELDS(nID, nReturnCode)
};

constexpr int32_t _PACKET_REQUEST_ARENA_TEAM_OPEN_ID = 10092; // unused
struct _PACKET_REQUEST_ARENA_TEAM_OPEN
{
    int32_t nID = _PACKET_REQUEST_ARENA_TEAM_OPEN_ID;

    FIELDS(nID)
};

constexpr int32_t _PACKET_RESPONSE_ARENA_TEAM_OPEN_ID = 10092; // unused
struct _PACKET_RESPONSE_ARENA_TEAM_OPEN
{
    int32_t nID = _PACKET_RESPONSE_ARENA_TEAM_OPEN_ID;
    int32_t nReturnCode = 0;

    FIELDS(nID, nReturnCode)
};

constexpr int32_t _PACKET_SEND_ARENA_RE_ENTER_ID = 10093; // unused
struct _PACKET_SEND_ARENA_RE_ENTER
{
    int32_t nID = _PACKET_SEND_ARENA_RE_ENTER_ID;
    int32_t nPartyID = 0;

    FIELDS(nID, nPartyID)
};

constexpr int32_t _PACKET_REQUEST_ARENA_RE_ENTER_ID = 10094; // unused
struct _PACKET_REQUEST_ARENA_RE_ENTER
{
    int32_t nID = _PACKET_REQUEST_ARENA_RE_ENTER_ID;

    FIELDS(nID)
};

constexpr int32_t _PACKET_RESPONSE_ARENA_RE_ENTER_ID = 10095; // unused
struct _PACKET_RESPONSE_ARENA_RE_ENTER
{
    int32_t nID = _PACKET_RESPONSE_ARENA_RE_ENTER_ID;
    int32_t nReturnCode = 0;
    int32_t nTeamID = 0;
    _PARTY_ARENA ArenaPartyInfo;

    FIELDS(nID, nReturnCode, nTeamID, ArenaPartyInfo)
};

// In use, unlike the pair 10094 and 10095 with almost the same name; the INFO reply brings kills
// and buff data, not the party.
constexpr int32_t _PACKET_REQUEST_ARENA_RE_ENTER_INFO_ID = 10096;
struct _PACKET_REQUEST_ARENA_RE_ENTER_INFO
{
    int32_t nID = _PACKET_REQUEST_ARENA_RE_ENTER_INFO_ID;

    FIELDS(nID)
};

constexpr int32_t _PACKET_RESPONSE_ARENA_RE_ENTER_INFO_ID = 10097;
struct _PACKET_RESPONSE_ARENA_RE_ENTER_INFO
{
    int32_t nID = _PACKET_RESPONSE_ARENA_RE_ENTER_INFO_ID;
    int32_t nReturnCode = 0;
    // The reply gives the kills of teams A and B but not which team the player is in, so that has
    // to be known from elsewhere.
    int32_t nTeamAKillCount = 0;
    int32_t nTeamBKillCount = 0;
    int32_t nBuffID = 0;
    float fNextBuffTime = 0;

    FIELDS(nID, nReturnCode, nTeamAKillCount, nTeamBKillCount, nBuffID, fNextBuffTime)
};

constexpr int32_t _PACKET_REQUEST_TEAM_ARENA_FIRST_PENALTY_ID = 10098;
struct _PACKET_REQUEST_TEAM_ARENA_FIRST_PENALTY
{
    int32_t nID = _PACKET_REQUEST_TEAM_ARENA_FIRST_PENALTY_ID;

    FIELDS(nID)
};

constexpr int32_t _PACKET_RESPONSE_TEAM_ARENA_FIRST_PENALTY_ID = 10099;
struct _PACKET_RESPONSE_TEAM_ARENA_FIRST_PENALTY
{
    int32_t nID = _PACKET_RESPONSE_TEAM_ARENA_FIRST_PENALTY_ID;
    int32_t nReturnCode = 0;

    FIELDS(nID, nReturnCode)
};

// Looking for the reply at request id plus 1 fails here: no packet in this header has 10101 or
// 10102, and 10103 is a notification.
constexpr int32_t _PACKET_REQUEST_ARENA_PET_ID = 10100; // answered by 10104
struct _PACKET_REQUEST_ARENA_PET
{
    int32_t nID = _PACKET_REQUEST_ARENA_PET_ID;
    int32_t nPetID = 0;

    FIELDS(nID, nPetID)
};

constexpr int32_t _PACKET_SEND_ARENA_GAME_RESULT_ID = 10103;
struct _PACKET_SEND_ARENA_GAME_RESULT
{
    int32_t nID = _PACKET_SEND_ARENA_GAME_RESULT_ID;
    int32_t nReturnCode = 0;
    int32_t nDeadBossSID = 0;
    int32_t nResult = 0;

    FIELDS(nID, nReturnCode, nDeadBossSID, nResult)
};

constexpr int32_t _PACKET_RESPONSE_ARENA_PET_ID = 10104;
struct _PACKET_RESPONSE_ARENA_PET
{
    int32_t nID = _PACKET_RESPONSE_ARENA_PET_ID;
    int32_t nReturnCode = 0;
    _ARENA_DATA ArenaData;

    FIELDS(nID, nReturnCode, ArenaData)
};

constexpr int32_t _PACKET_SEND_FACTION_GAME_START_ID = 10105; // unused
struct _PACKET_SEND_FACTION_GAME_START
{
    int32_t nID = _PACKET_SEND_FACTION_GAME_START_ID;

    FIELDS(nID)
};

constexpr int32_t _PACKET_REQUEST_SELECT_ARENA_DECK_PRESET_ID = 10106;
struct _PACKET_REQUEST_SELECT_ARENA_DECK_PRESET
{
    int32_t nID = _PACKET_REQUEST_SELECT_ARENA_DECK_PRESET_ID;
    int32_t nSelectPreset = 0;

    FIELDS(nID, nSelectPreset)
};

constexpr int32_t _PACKET_RESPONSE_SELECT_ARENA_DECK_PRESET_ID = 10107;
struct _PACKET_RESPONSE_SELECT_ARENA_DECK_PRESET
{
    int32_t nID = _PACKET_RESPONSE_SELECT_ARENA_DECK_PRESET_ID;
    int32_t nReturnCode = 0;

    FIELDS(nID, nReturnCode)
};

// ---- Faction dungeon -------------------------------------------------------------------------------------

constexpr int32_t _PACKET_REQUEST_FACTION_DUNGEON_STATUS_BOARD_ID = 10108;
struct _PACKET_REQUEST_FACTION_DUNGEON_STATUS_BOARD
{
    int32_t nID = _PACKET_REQUEST_FACTION_DUNGEON_STATUS_BOARD_ID;

    FIELDS(nID)
};

constexpr int32_t _PACKET_RESPONSE_FACTION_DUNGEON_STATUS_BOARD_ID = 10109;
struct _PACKET_RESPONSE_FACTION_DUNGEON_STATUS_BOARD
{
    int32_t nID = _PACKET_RESPONSE_FACTION_DUNGEON_STATUS_BOARD_ID;
    int32_t nReturnCode = 0;
    int32_t nRanking = 0;
    int32_t nOrderCount = 0;
    int32_t nChaosCount = 0;
    // 51 records are on the wire whatever nOrderCount and nChaosCount say. Check the counts
    // against this length before using them as a loop bound.
    std::array<_ARENA_PLAYER, 51> ArenaPlayer;

    FIELDS(nID, nReturnCode, nRanking, nOrderCount, nChaosCount, ArenaPlayer)
};

constexpr int32_t _PACKET_SEND_CREATURE_SEQUENCEID_ID = 10110;
struct _PACKET_SEND_CREATURE_SEQUENCEID
{
    int32_t nID = _PACKET_SEND_CREATURE_SEQUENCEID_ID;
    int32_t nSequenceID = 0;

    FIELDS(nID, nSequenceID)
};

// Belongs to the team arena despite the section it stands in, and its id leaves the sequence that
// ends at 10110.
constexpr int32_t _PACKET_BROADCAST_TEAM_ARENA_PARTY_INFO_ID = 10990;
struct _PACKET_BROADCAST_TEAM_ARENA_PARTY_INFO
{
    int32_t nID = _PACKET_BROADCAST_TEAM_ARENA_PARTY_INFO_ID;
    int32_t nReturnCode = 0;
    std::array<_PARTY_ARENA, 2> PartyInfo;

    FIELDS(nID, nReturnCode, PartyInfo)
};

// Six digits: 101116 is no neighbour of 10110, so a range test around the other arena ids does not
// include this pair or the notification 101118.
constexpr int32_t _PACKET_REQUEST_RE_JOIN_ARENA_PARTY_ID = 101116;
struct _PACKET_REQUEST_RE_JOIN_ARENA_PARTY
{
    int32_t nID = _PACKET_REQUEST_RE_JOIN_ARENA_PARTY_ID;
    int32_t nZoneID = 0;

    FIELDS(nID, nZoneID)
};

constexpr int32_t _PACKET_RESPONSE_RE_JOIN_ARENA_PARTY_ID = 101117;
struct _PACKET_RESPONSE_RE_JOIN_ARENA_PARTY
{
    int32_t nID = _PACKET_RESPONSE_RE_JOIN_ARENA_PARTY_ID;
    int32_t nReturnCode = 0;
    int32_t nTeam = 0;
    std::array<_PARTY_ARENA, 2> PartyInfo;

    FIELDS(nID, nReturnCode, nTeam, PartyInfo)
};

// Differs from ARENA_PARTY_START, 10075, which carries only its id: here nZoneType comes along.
constexpr int32_t _PACKET_SEND_ARENA_START_ID = 101118;
struct _PACKET_SEND_ARENA_START
{
    int32_t nID = _PACKET_SEND_ARENA_START_ID;
    int32_t nZoneType = 0;

    FIELDS(nID, nZoneType)
};

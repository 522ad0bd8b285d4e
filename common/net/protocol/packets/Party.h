/*
 * Defines the messages that create, search, change and leave a party, hand over its leadership and
 * report on it and on the guild arena. Every struct presets nID to the constant declared just
 * before it, so a default-constructed message already carries its own id. Each request is paired
 * with a response whose id is one higher, such as 16001 with 16002, and every response has
 * nReturnCode directly after nID. The SEND and BROADCAST structs have no request of their own and
 * carry the new state itself. There is no logic here: both ends simply have to agree on the ids
 * and on the order of the fields.
 */
#pragma once

// Parties, and entering the guild arena.

#include "engine/Fields.h"
#include "engine/text/UserText.h"
#include "net/protocol/Enums.h"
#include "net/protocol/records/Creatures.h"
#include "net/protocol/records/Groups.h"
#include "net/protocol/records/Values.h"

#include <array>
#include <cstdint>

// ---- Being in a party ------------------------------------------------------------------------------------

constexpr int32_t _PACKET_REQUEST_PARTY_CREATE_ID = 16001;
// Only a zone is given, because there is no party to name yet; the new party comes back as a whole
// _PARTY in 16002.
struct _PACKET_REQUEST_PARTY_CREATE
{
    int32_t nID = _PACKET_REQUEST_PARTY_CREATE_ID;
    int32_t nZoneID = 0;

    // Names every member in declaration order, nID first. A member added to a struct but not to
    // this list stays unknown to whatever works from the list, so the two have to be edited
    // together.
    FIELDS(nID, nZoneID)
};

constexpr int32_t _PACKET_RESPONSE_PARTY_CREATE_ID = 16002;
// Shares its layout with the join, invite and reply responses: a code, then the complete party.
// One routine can therefore store the party from any of the four, once it has looked at the code.
struct _PACKET_RESPONSE_PARTY_CREATE
{
    int32_t nID = _PACKET_RESPONSE_PARTY_CREATE_ID;
    int32_t nReturnCode = 0;
    // Part of the struct whatever nReturnCode holds. If a sender sets just the code, this stays at
    // the defaults of _PARTY, so check the code before replacing a stored party with it.
    _PARTY PartyInfo;

    FIELDS(nID, nReturnCode, PartyInfo)
};

constexpr int32_t _PACKET_REQUEST_PARTY_FIND_ID = 16003;
struct _PACKET_REQUEST_PARTY_FIND
{
    int32_t nID = _PACKET_REQUEST_PARTY_FIND_ID;
    int32_t nZoneID = 0;

    FIELDS(nID, nZoneID)
};

constexpr int32_t _PACKET_RESPONSE_PARTY_FIND_ID = 16004;
struct _PACKET_RESPONSE_PARTY_FIND
{
    int32_t nID = _PACKET_RESPONSE_PARTY_FIND_ID;
    int32_t nReturnCode = 0;
    // Always ten entries, with no count beside them. If a sender fills three from the front,
    // indexes 3 to 9 keep the defaults of _PARTY_PROFILE, and a reader has to recognise such
    // entries by their content.
    std::array<_PARTY_PROFILE, 10> PartyProfile;

    FIELDS(nID, nReturnCode, PartyProfile)
};

constexpr int32_t _PACKET_REQUEST_PARTY_JOIN_ID = 16005;
// The joining player is not named, so the receiver has to know the sender from outside the
// message. The invite and exit requests differ here: they do carry a player id.
struct _PACKET_REQUEST_PARTY_JOIN
{
    int32_t nID = _PACKET_REQUEST_PARTY_JOIN_ID;
    int32_t nPartyID = 0;

    FIELDS(nID, nPartyID)
};

constexpr int32_t _PACKET_RESPONSE_PARTY_JOIN_ID = 16006;
struct _PACKET_RESPONSE_PARTY_JOIN
{
    int32_t nID = _PACKET_RESPONSE_PARTY_JOIN_ID;
    int32_t nReturnCode = 0;
    _PARTY PartyInfo;

    FIELDS(nID, nReturnCode, PartyInfo)
};

constexpr int32_t _PACKET_REQUEST_PARTYMEMBER_FIND_ID = 16007;
struct _PACKET_REQUEST_PARTYMEMBER_FIND
{
    int32_t nID = _PACKET_REQUEST_PARTYMEMBER_FIND_ID;
    int32_t nType = 0;
    // Room for 50 ids, as many as the response has records. The braces zero the unused entries;
    // without them a default-initialised array of integers would hold indeterminate values, which
    // could pass for ids.
    std::array<uint32_t, 50> dwFriendIDs{};

    FIELDS(nID, nType, dwFriendIDs)
};

constexpr int32_t _PACKET_RESPONSE_PARTYMEMBER_FIND_ID = 16008;
struct _PACKET_RESPONSE_PARTYMEMBER_FIND
{
    int32_t nID = _PACKET_RESPONSE_PARTYMEMBER_FIND_ID;
    int32_t nReturnCode = 0;
    // The request has a field of the same name, so the answer can be matched to the kind of search
    // without the caller remembering it.
    int32_t nType = 0;
    // No count comes with the 50 records, so unfilled ones have to be told apart by their content,
    // as in 16004.
    std::array<_CREATURE_PC, 50> PCInfo;

    FIELDS(nID, nReturnCode, nType, PCInfo)
};

constexpr int32_t _PACKET_REQUEST_PARTY_INVITE_ID = 16009;
// Player ids are uint32_t in these messages, while party, zone and target ids are int32_t. Keep
// the types apart when comparing or storing them.
struct _PACKET_REQUEST_PARTY_INVITE
{
    int32_t nID = _PACKET_REQUEST_PARTY_INVITE_ID;
    int32_t nPartyID = 0;
    uint32_t dwPlayerID = 0;

    FIELDS(nID, nPartyID, dwPlayerID)
};

constexpr int32_t _PACKET_RESPONSE_PARTY_INVITE_ID = 16010;
struct _PACKET_RESPONSE_PARTY_INVITE
{
    int32_t nID = _PACKET_RESPONSE_PARTY_INVITE_ID;
    int32_t nReturnCode = 0;
    _PARTY PartyInfo;

    FIELDS(nID, nReturnCode, PartyInfo)
};

constexpr int32_t _PACKET_REQUEST_PARTY_REPLY_ID = 16011;
// Refers to the party by id alone. There is no number for the question being answered, so two open
// ones from the same party cannot be told apart by this message.
struct _PACKET_REQUEST_PARTY_REPLY
{
    int32_t nID = _PACKET_REQUEST_PARTY_REPLY_ID;
    int32_t nPartyID = 0;
    int32_t nAllow = 0;

    FIELDS(nID, nPartyID, nAllow)
};

constexpr int32_t _PACKET_RESPONSE_PARTY_REPLY_ID = 16012;
struct _PACKET_RESPONSE_PARTY_REPLY
{
    int32_t nID = _PACKET_RESPONSE_PARTY_REPLY_ID;
    int32_t nReturnCode = 0;
    _PARTY PartyInfo;

    FIELDS(nID, nReturnCode, PartyInfo)
};

constexpr int32_t _PACKET_REQUEST_PARTY_EXIT_ID = 16013;
// The player who goes is named explicitly, so the layout can express leaving oneself as well as
// removing somebody else.
struct _PACKET_REQUEST_PARTY_EXIT
{
    int32_t nID = _PACKET_REQUEST_PARTY_EXIT_ID;
    int32_t nPartyID = 0;
    uint32_t dwPlayerID = 0;

    FIELDS(nID, nPartyID, dwPlayerID)
};

constexpr int32_t _PACKET_RESPONSE_PARTY_EXIT_ID = 16014;
// Returns no _PARTY, unlike the join response. The changed member list has to reach the clients in
// another message, such as 16092, which carries the whole party.
struct _PACKET_RESPONSE_PARTY_EXIT
{
    int32_t nID = _PACKET_RESPONSE_PARTY_EXIT_ID;
    int32_t nReturnCode = 0;

    FIELDS(nID, nReturnCode)
};

constexpr int32_t _PACKET_REQUEST_PARTY_LEADER_ID = 16015;
// Names the new leader directly. The entrust messages from 16035 on are a separate exchange with
// their own record.
struct _PACKET_REQUEST_PARTY_LEADER
{
    int32_t nID = _PACKET_REQUEST_PARTY_LEADER_ID;
    int32_t nPartyID = 0;
    uint32_t dwPlayerID = 0;

    FIELDS(nID, nPartyID, dwPlayerID)
};

constexpr int32_t _PACKET_RESPONSE_PARTY_LEADER_ID = 16016;
struct _PACKET_RESPONSE_PARTY_LEADER
{
    int32_t nID = _PACKET_RESPONSE_PARTY_LEADER_ID;
    int32_t nReturnCode = 0;

    FIELDS(nID, nReturnCode)
};

constexpr int32_t _PACKET_REQUEST_PARTY_NAME_ID = 16017;
struct _PACKET_REQUEST_PARTY_NAME
{
    int32_t nID = _PACKET_REQUEST_PARTY_NAME_ID;
    int32_t nPartyID = 0;
    FixedUserText<25> szPartyName;

    FIELDS(nID, nPartyID, szPartyName)
};

constexpr int32_t _PACKET_RESPONSE_PARTY_NAME_ID = 16018;
// Holds neither the party id nor the accepted name. The requester has to keep what it sent until
// the code arrives; the same goes for the autojoin and private responses.
struct _PACKET_RESPONSE_PARTY_NAME
{
    int32_t nID = _PACKET_RESPONSE_PARTY_NAME_ID;
    int32_t nReturnCode = 0;

    FIELDS(nID, nReturnCode)
};

constexpr int32_t _PACKET_REQUEST_PARTY_AUTOJOIN_ID = 16019;
struct _PACKET_REQUEST_PARTY_AUTOJOIN
{
    int32_t nID = _PACKET_REQUEST_PARTY_AUTOJOIN_ID;
    int32_t nPartyID = 0;
    int32_t nAutoJoin = 0;

    FIELDS(nID, nPartyID, nAutoJoin)
};

constexpr int32_t _PACKET_RESPONSE_PARTY_AUTOJOIN_ID = 16020;
struct _PACKET_RESPONSE_PARTY_AUTOJOIN
{
    int32_t nID = _PACKET_RESPONSE_PARTY_AUTOJOIN_ID;
    int32_t nReturnCode = 0;

    FIELDS(nID, nReturnCode)
};

constexpr int32_t _PACKET_REQUEST_PARTY_PRIVATE_ID = 16021;
// Has the same three-integer layout as the autojoin request. With party 7 and value 1, the two
// messages differ in nothing but nID, 16019 against 16021, so the id has to be checked before the
// value is used.
struct _PACKET_REQUEST_PARTY_PRIVATE
{
    int32_t nID = _PACKET_REQUEST_PARTY_PRIVATE_ID;
    int32_t nPartyID = 0;
    int32_t nPrivate = 0;

    FIELDS(nID, nPartyID, nPrivate)
};

constexpr int32_t _PACKET_RESPONSE_PARTY_PRIVATE_ID = 16022;
struct _PACKET_RESPONSE_PARTY_PRIVATE
{
    int32_t nID = _PACKET_RESPONSE_PARTY_PRIVATE_ID;
    int32_t nReturnCode = 0;

    FIELDS(nID, nReturnCode)
};

constexpr int32_t _PACKET_REQUEST_PARTY_ZONE_ID = 16023;
struct _PACKET_REQUEST_PARTY_ZONE
{
    int32_t nID = _PACKET_REQUEST_PARTY_ZONE_ID;
    int32_t nPartyID = 0;
    int32_t nZoneID = 0;
    int32_t nTargetID = 0;

    FIELDS(nID, nPartyID, nZoneID, nTargetID)
};

constexpr int32_t _PACKET_RESPONSE_PARTY_ZONE_ID = 16024;
// Repeats the party, zone and target of the request, so it can be applied without remembering what
// was asked. The code is inserted second: a request of 16023, 7, 3, 0 is matched by 16024, code,
// 7, 3, 0.
struct _PACKET_RESPONSE_PARTY_ZONE
{
    int32_t nID = _PACKET_RESPONSE_PARTY_ZONE_ID;
    int32_t nReturnCode = 0;
    int32_t nPartyID = 0;
    int32_t nZoneID = 0;
    int32_t nTargetID = 0;

    FIELDS(nID, nReturnCode, nPartyID, nZoneID, nTargetID)
};

constexpr int32_t _PACKET_REQUEST_PARTY_START_ID = 16025;
struct _PACKET_REQUEST_PARTY_START
{
    int32_t nID = _PACKET_REQUEST_PARTY_START_ID;
    int32_t nPartyID = 0;
    int32_t nZoneID = 0;

    FIELDS(nID, nPartyID, nZoneID)
};

constexpr int32_t _PACKET_RESPONSE_PARTY_START_ID = 16026;
// Laid out like the auto match response 16030, with party and zone after the code; nID alone
// separates the two.
struct _PACKET_RESPONSE_PARTY_START
{
    int32_t nID = _PACKET_RESPONSE_PARTY_START_ID;
    int32_t nReturnCode = 0;
    int32_t nPartyID = 0;
    int32_t nZoneID = 0;

    FIELDS(nID, nReturnCode, nPartyID, nZoneID)
};

constexpr int32_t _PACKET_REQUEST_PARTY_CONDITION_ID = 16027;
struct _PACKET_REQUEST_PARTY_CONDITION
{
    int32_t nID = _PACKET_REQUEST_PARTY_CONDITION_ID;
    int32_t nPartyID = 0;
    int32_t nLevel = 0;
    int32_t nBattlePower = 0;

    FIELDS(nID, nPartyID, nLevel, nBattlePower)
};

constexpr int32_t _PACKET_RESPONSE_PARTY_CONDITION_ID = 16028;
// Both limits are repeated after the code, so a client can show them from this message instead of
// from its own input.
struct _PACKET_RESPONSE_PARTY_CONDITION
{
    int32_t nID = _PACKET_RESPONSE_PARTY_CONDITION_ID;
    int32_t nReturnCode = 0;
    int32_t nPartyID = 0;
    int32_t nLevel = 0;
    int32_t nBattlePower = 0;

    FIELDS(nID, nReturnCode, nPartyID, nLevel, nBattlePower)
};

constexpr int32_t _PACKET_REQUEST_PARTY_AUTO_MATCH_ID = 16029;
struct _PACKET_REQUEST_PARTY_AUTO_MATCH
{
    int32_t nID = _PACKET_REQUEST_PARTY_AUTO_MATCH_ID;
    int32_t nPartyID = 0;
    int32_t nZoneID = 0;

    FIELDS(nID, nPartyID, nZoneID)
};

constexpr int32_t _PACKET_RESPONSE_PARTY_AUTO_MATCH_ID = 16030;
struct _PACKET_RESPONSE_PARTY_AUTO_MATCH
{
    int32_t nID = _PACKET_RESPONSE_PARTY_AUTO_MATCH_ID;
    int32_t nReturnCode = 0;
    int32_t nPartyID = 0;
    int32_t nZoneID = 0;

    FIELDS(nID, nReturnCode, nPartyID, nZoneID)
};

constexpr int32_t _PACKET_REQUEST_MUNPA_DUNGEON_BOSS_COUNT_ID = 16031; // unused
struct _PACKET_REQUEST_MUNPA_DUNGEON_BOSS_COUNT
{
    int32_t nID = _PACKET_REQUEST_MUNPA_DUNGEON_BOSS_COUNT_ID;
    int32_t nZoneID = 0;
    int32_t nMunpaID = 0;

    FIELDS(nID, nZoneID, nMunpaID)
};

constexpr int32_t _PACKET_RESPONSE_MUNPA_DUNGEON_BOSS_COUNT_ID = 16032; // unused
struct _PACKET_RESPONSE_MUNPA_DUNGEON_BOSS_COUNT
{
    int32_t nID = _PACKET_RESPONSE_MUNPA_DUNGEON_BOSS_COUNT_ID;
    int32_t nReturnCode = 0;
    int32_t nBossCount = 0;

    FIELDS(nID, nReturnCode, nBossCount)
};

constexpr int32_t _PACKET_REQUEST_RECEIPT_MUNPA_ARENA_ID = 16033;
// Works with nMunpaID instead of a party id. The direct reply is just a code; the arena's data and
// its result have messages of their own, 16090 and 16089.
struct _PACKET_REQUEST_RECEIPT_MUNPA_ARENA
{
    int32_t nID = _PACKET_REQUEST_RECEIPT_MUNPA_ARENA_ID;
    int32_t nZoneID = 0;
    int32_t nMunpaID = 0;

    FIELDS(nID, nZoneID, nMunpaID)
};

constexpr int32_t _PACKET_RESPONSE_RECEIPT_MUNPA_ARENA_ID = 16034;
struct _PACKET_RESPONSE_RECEIPT_MUNPA_ARENA
{
    int32_t nID = _PACKET_RESPONSE_RECEIPT_MUNPA_ARENA_ID;
    int32_t nReturnCode = 0;

    FIELDS(nID, nReturnCode)
};

// ---- Transfer of the leadership

constexpr int32_t _PACKET_REQUEST_PARTY_LEADER_ENTRUST_ID = 16035;
// Has no parameters, so the sender and its party must be known to the receiver from outside the
// message.
struct _PACKET_REQUEST_PARTY_LEADER_ENTRUST
{
    int32_t nID = _PACKET_REQUEST_PARTY_LEADER_ENTRUST_ID;

    FIELDS(nID)
};

constexpr int32_t _PACKET_RESPONSE_PARTY_LEADER_ENTRUST_ID = 16036;
struct _PACKET_RESPONSE_PARTY_LEADER_ENTRUST
{
    int32_t nID = _PACKET_RESPONSE_PARTY_LEADER_ENTRUST_ID;
    int32_t nReturnCode = 0;

    FIELDS(nID, nReturnCode)
};

constexpr int32_t _PACKET_BROADCAST_PARTY_LEADER_ENTRUST_ID = 16037;
// The _Leader_Entrust record also comes in 16039 and 16041, so the three can feed the same update
// code. This one has no return code to check first.
struct _PACKET_BROADCAST_PARTY_LEADER_ENTRUST
{
    int32_t nID = _PACKET_BROADCAST_PARTY_LEADER_ENTRUST_ID;
    _Leader_Entrust Entrust;

    FIELDS(nID, Entrust)
};

constexpr int32_t _PACKET_REQUEST_ENTRUST_INFO_ID = 16038;
// Asks for the record that 16037 otherwise pushes, which helps a client that holds no copy of it.
struct _PACKET_REQUEST_ENTRUST_INFO
{
    int32_t nID = _PACKET_REQUEST_ENTRUST_INFO_ID;

    FIELDS(nID)
};

constexpr int32_t _PACKET_RESPONSE_ENTRUST_INFO_ID = 16039;
struct _PACKET_RESPONSE_ENTRUST_INFO
{
    int32_t nID = _PACKET_RESPONSE_ENTRUST_INFO_ID;
    int32_t nReturnCode = 0;
    _Leader_Entrust _Entrust;

    FIELDS(nID, nReturnCode, _Entrust)
};

constexpr int32_t _PACKET_REQUEST_ENTRUST_REPLY_ID = 16040;
struct _PACKET_REQUEST_ENTRUST_REPLY
{
    int32_t nID = _PACKET_REQUEST_ENTRUST_REPLY_ID;
    int32_t nReply = 0;

    FIELDS(nID, nReply)
};

constexpr int32_t _PACKET_RESPONSE_ENTRUST_REPLY_ID = 16041;
// Returns the record along with the code, so the replying client can refresh its copy without a
// further 16038.
struct _PACKET_RESPONSE_ENTRUST_REPLY
{
    int32_t nID = _PACKET_RESPONSE_ENTRUST_REPLY_ID;
    int32_t nReturnCode = 0;
    _Leader_Entrust _Entrust;

    FIELDS(nID, nReturnCode, _Entrust)
};

constexpr int32_t _PACKET_SEND_ENTRUST_REPLAY_ID = 16042;
// An id and one integer, as in 16040, but the member is nReplay there against nReply here, so code
// cannot treat the two alike by member name.
struct _PACKET_SEND_ENTRUST_REPLAY
{
    int32_t nID = _PACKET_SEND_ENTRUST_REPLAY_ID;
    int32_t nReplay = 0;

    FIELDS(nID, nReplay)
};

// ---- Notifications

constexpr int32_t _PACKET_BROADCAST_MUNPA_ARENA_RESULT_ID = 16089;
// Carries a return code although it answers no request. nReturnCode and nResult are separate
// values, so one must not be read for the other.
struct _PACKET_BROADCAST_MUNPA_ARENA_RESULT
{
    int32_t nID = _PACKET_BROADCAST_MUNPA_ARENA_RESULT_ID;
    int32_t nReturnCode = 0;
    int32_t nResult = 0;

    FIELDS(nID, nReturnCode, nResult)
};

constexpr int32_t _PACKET_BROADCAST_MUNPA_ARENA_ID = 16090;
struct _PACKET_BROADCAST_MUNPA_ARENA
{
    int32_t nID = _PACKET_BROADCAST_MUNPA_ARENA_ID;
    _MUNPA_ARENA MunpaArena;

    FIELDS(nID, MunpaArena)
};

constexpr int32_t _PACKET_SEND_PARTY_INVITE_ID = 16091;
// Identical in layout to 16092, but it offers a party instead of updating one. Handling both alike
// would store a party the receiver has not joined.
struct _PACKET_SEND_PARTY_INVITE
{
    int32_t nID = _PACKET_SEND_PARTY_INVITE_ID;
    _PARTY PartyInfo;

    FIELDS(nID, PartyInfo)
};

constexpr int32_t _PACKET_BROADCAST_PARTY_UPDATE_ID = 16092;
// Brings the complete party, so a receiver can replace its copy instead of merging changes into
// it.
struct _PACKET_BROADCAST_PARTY_UPDATE
{
    int32_t nID = _PACKET_BROADCAST_PARTY_UPDATE_ID;
    _PARTY PartyInfo;

    FIELDS(nID, PartyInfo)
};

constexpr int32_t _PACKET_BROADCAST_PARTYMEMBER_UPDATE_ID = 16093;
// The narrow counterpart of 16092: the changing values of one member. No party id is included, so
// the receiver has to look up dwPlayerID in the party it already holds, and be ready not to find
// it.
struct _PACKET_BROADCAST_PARTYMEMBER_UPDATE
{
    int32_t nID = _PACKET_BROADCAST_PARTYMEMBER_UPDATE_ID;
    uint32_t dwPlayerID = 0;
    int32_t nLevel = 0;
    // The unary plus turns the enumerator into a number usable as an array size. If TOTAL_POINT
    // changes, this message changes length, so both ends need the same enum; fAbility depends on
    // TOTAL_ABILITY in the same way.
    std::array<int32_t, +ePOINT::TOTAL_POINT> nPoint{};
    std::array<float, +eABILITY::TOTAL_ABILITY> fAbility{};
    _MOVE Move;
    int32_t nOnline = 0;

    FIELDS(nID, dwPlayerID, nLevel, nPoint, fAbility, Move, nOnline)
};

constexpr int32_t _PACKET_SEND_PARTY_KICKOUT_ID = 16094;
// Being addressed is the whole content: the id alone tells the receiver that it is the one
// concerned.
struct _PACKET_SEND_PARTY_KICKOUT
{
    int32_t nID = _PACKET_SEND_PARTY_KICKOUT_ID;

    FIELDS(nID)
};

constexpr int32_t _PACKET_BROADCAST_ARENA_PARTY_UPDATE_ID = 16095;
// The matching state travels beside _PARTY_ARENA, not inside it, so storing PartyInfo alone would
// leave the old state in place.
struct _PACKET_BROADCAST_ARENA_PARTY_UPDATE
{
    int32_t nID = _PACKET_BROADCAST_ARENA_PARTY_UPDATE_ID;
    _PARTY_ARENA PartyInfo;
    int32_t nArenaMatchingState = 0;

    FIELDS(nID, PartyInfo, nArenaMatchingState)
};

constexpr int32_t _PACKET_BROADCAST_ARENA_PARTYMEMBER_UPDATE_ID = 16096; // unused
struct _PACKET_BROADCAST_ARENA_PARTYMEMBER_UPDATE
{
    int32_t nID = _PACKET_BROADCAST_ARENA_PARTYMEMBER_UPDATE_ID;
    uint32_t dwPlayerID = 0;
    int32_t nLevel = 0;
    std::array<int32_t, +ePOINT::TOTAL_POINT> nPoint{};
    std::array<float, +eABILITY::TOTAL_ABILITY> fAbility{};
    _MOVE Move;
    int32_t nOnline = 0;

    FIELDS(nID, dwPlayerID, nLevel, nPoint, fAbility, Move, nOnline)
};

constexpr int32_t _PACKET_BROADCAST_ARENA_PARTY_RELEASE_ID = 16097; // unused
struct _PACKET_BROADCAST_ARENA_PARTY_RELEASE
{
    int32_t nID = _PACKET_BROADCAST_ARENA_PARTY_RELEASE_ID;
    _PARTY_ARENA PartyInfo;
    int32_t nArenaMatchingState = 0;

    FIELDS(nID, PartyInfo, nArenaMatchingState)
};

constexpr int32_t _PACKET_BROADCAST_SAJE_UPDATE_ID = 16098;
// Together with 16099 this repeats the split between 16092 and 16093: a complete record here,
// single member values there.
struct _PACKET_BROADCAST_SAJE_UPDATE
{
    int32_t nID = _PACKET_BROADCAST_SAJE_UPDATE_ID;
    _SAJE_INFO SajeInfo;

    FIELDS(nID, SajeInfo)
};

constexpr int32_t _PACKET_BROADCAST_SAJEMEMBER_UPDATE_ID = 16099;
// Leaner than 16093: it has no point or ability arrays, so a handler must not expect to refresh
// those from it.
struct _PACKET_BROADCAST_SAJEMEMBER_UPDATE
{
    int32_t nID = _PACKET_BROADCAST_SAJEMEMBER_UPDATE_ID;
    uint32_t dwPlayerID = 0;
    int32_t nLevel = 0;
    _MOVE Move;
    int32_t nOnline = 0;

    FIELDS(nID, dwPlayerID, nLevel, Move, nOnline)
};

constexpr int32_t _PACKET_BROADCAST_JEJA_REFUSED_ID = 16100;
struct _PACKET_BROADCAST_JEJA_REFUSED
{
    int32_t nID = _PACKET_BROADCAST_JEJA_REFUSED_ID;

    FIELDS(nID)
};

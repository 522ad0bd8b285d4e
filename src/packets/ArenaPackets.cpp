/*
 * Builds the requests of the single and team arena and hands each one, together with its typed
 * reply listener, to request(). A method fills one packet from its arguments, adding the player's
 * own ID or fields of an opponent record where the packet needs them. It returns nothing, so the
 * outcome reaches the caller through `action`. Arguments go into the packet as they are; their
 * meaning and range are a matter between the caller and the server. No state is kept here between
 * calls.
 */
#include "packets/ArenaPackets.h"

#include "net/protocol/packets/Arena.h"
#include "net/protocol/packets/Items.h"
#include "net/protocol/records/User.h"
#include "player/User.h"

void ArenaPackets::Send_ReqEnterArena(const PacketListener<_PACKET_RESPONSE_ENTER_ARENA>& action, int32_t nDuelPlayerID,
                                      int32_t nZoneID)
{
    // The packet field is a signed 32-bit ID, and braces reject a narrowing conversion, hence the
    // explicit cast. Small IDs keep their value, so 1001 stays 1001, while 4294967295 would become
    // -1. The own ID is read from the local user data at the time of the call, so that data must
    // be filled in before.
    request(_PACKET_REQUEST_ENTER_ARENA{.nPlayerID = static_cast<int32_t>(user().dwPlayerID),
                                        .nDuelPlayerID = nDuelPlayerID,
                                        .nZoneID = nZoneID},
            action);
}

// Takes five fields from `opponent` and the other three from the arguments. Note that `nPlayerID`
// is the opponent's ID here, whereas in Send_ReqEnterArena() the field of the same name holds the
// player's own ID.
void ArenaPackets::Send_ReqArenaResult(const PacketListener<_PACKET_REPONSE_ARENA_RESULT>& action,
                                       const _ARENA_DATA& opponent, int32_t nMyRanking, int32_t nWin, int32_t nZoneID)
{
    // Designated initializers must follow the order in which the packet declares its fields. If
    // fields are reordered there, this list has to change too. `nDuelLevel` takes the opponent's
    // arena level.
    request(_PACKET_REQUEST_ARENA_RESULT{.nZoneID = nZoneID,
                                         .nPlayerID = static_cast<int32_t>(opponent.nPlayerID),
                                         .nMyRanking = nMyRanking,
                                         .nDuelJob = opponent.nJob,
                                         .nDuelLevel = opponent.nArenaLevel,
                                         .nDuelRanking = opponent.nRanking,
                                         .nWin = nWin,
                                         .szDuelNickName = opponent.szNickName},
            action);
}

void ArenaPackets::Send_ReqArenaReward(const PacketListener<_PACKET_RESPONSE_ARENA_REWARD>& action, int32_t nArenaID)
{
    request(_PACKET_REQUEST_ARENA_REWARD{.nArenaID = nArenaID}, action);
}

// Sends no party ID, because the party is only being created; invite, join, reply and exit need
// one from their caller.
void ArenaPackets::Send_ReqArenaPartyCreate(const PacketListener<_PACKET_RESPONSE_ARENA_PARTY_CREATE>& action)
{
    request(_PACKET_REQUEST_ARENA_PARTY_CREATE{}, action);
}

void ArenaPackets::Send_ReqArenaPartyInvite(const PacketListener<_PACKET_RESPONSE_ARENA_PARTY_INVITE>& action,
                                            int32_t nPartyID, uint32_t dwPlayerID)
{
    request(_PACKET_REQUEST_ARENA_PARTY_INVITE{.nPartyID = nPartyID, .dwPlayerID = dwPlayerID}, action);
}

void ArenaPackets::Send_ReqArenaPartyJoin(const PacketListener<_PACKET_RESPONSE_ARENA_PARTY_JOIN>& action,
                                          int32_t nPartyID)
{
    request(_PACKET_REQUEST_ARENA_PARTY_JOIN{.nPartyID = nPartyID}, action);
}

// Sends the party reply packet, although the method name says otherwise. `nAllow` carries the
// answer as a plain integer and is not converted.
void ArenaPackets::Send_ReqArenaPartyReplay(const PacketListener<_PACKET_RESPONSE_ARENA_PARTY_REPLY>& action,
                                            int32_t nPartyID, int32_t nAllow)
{
    request(_PACKET_REQUEST_ARENA_PARTY_REPLY{.nPartyID = nPartyID, .nAllow = nAllow}, action);
}

void ArenaPackets::Send_ReqArenaPartyExit(const PacketListener<_PACKET_RESPONSE_ARENA_PARTY_EXIT>& action,
                                          int32_t nPartyID, uint32_t dwPlayerID)
{
    request(_PACKET_REQUEST_ARENA_PARTY_EXIT{.nPartyID = nPartyID, .dwPlayerID = dwPlayerID}, action);
}

void ArenaPackets::Send_ReqArenaPartyLeader(const PacketListener<_PACKET_RESPONSE_ARENA_PARTY_LEADER>& action,
                                            int32_t nPartyID, uint32_t dwPlayerID)
{
    request(_PACKET_REQUEST_ARENA_PARTY_LEADER{.nPartyID = nPartyID, .dwPlayerID = dwPlayerID}, action);
}

void ArenaPackets::Send_ReqArenaPartyLiaise(const PacketListener<_PACKET_RESPONSE_ARENA_PARTY_LIAISE>& action,
                                            int32_t nPartyID)
{
    request(_PACKET_REQUEST_ARENA_PARTY_LIAISE{.nPartyID = nPartyID}, action);
}

// arrayOf() turns the span into the packet's array field. A span owns nothing, so the caller's
// list must stay alive at least until this call returns.
void ArenaPackets::Send_reqArenaPartyMemberFind(const PacketListener<_PACKET_RESPONSE_ARENA_PARTYMEMBER_FIND>& action,
                                                int32_t nType, std::span<const uint32_t> dwFriendIDs)
{
    request(_PACKET_REQUEST_ARENA_PARTYMEMBER_FIND{.nType = nType, .dwFriendIDs = arrayOf(dwFriendIDs)}, action);
}

void ArenaPackets::Send_reqCreateArenaBuff(const PacketListener<_PACKET_RESPONSE_CREATE_ARENA_BUFF>& action)
{
    request(_PACKET_REQUEST_CREATE_ARENA_BUFF{}, action);
}

void ArenaPackets::Send_reqGetArenaBuff(const PacketListener<_PACKET_RESPONSE_GET_ARENA_BUFF>& action, int32_t nBuffID)
{
    request(_PACKET_REQUEST_GET_ARENA_BUFF{.nBuffID = nBuffID}, action);
}

void ArenaPackets::Send_reqArenaTeamReady(const PacketListener<_PACKET_RESPONSE_ARENA_TEAM_READY>& action)
{
    request(_PACKET_REQUEST_ARENA_TEAM_READY{}, action);
}

void ArenaPackets::Send_ReqArenaReEnterInfo(const PacketListener<_PACKET_RESPONSE_ARENA_RE_ENTER_INFO>& action)
{
    request(_PACKET_REQUEST_ARENA_RE_ENTER_INFO{}, action);
}

// Uses the packet pair of the team arena, which the method name does not tell.
void ArenaPackets::Send_ReqArenaFirstPenalty(const PacketListener<_PACKET_RESPONSE_TEAM_ARENA_FIRST_PENALTY>& action)
{
    request(_PACKET_REQUEST_TEAM_ARENA_FIRST_PENALTY{}, action);
}

void ArenaPackets::Send_ReqArenaPet(const PacketListener<_PACKET_RESPONSE_ARENA_PET>& action, int32_t nPetID)
{
    request(_PACKET_REQUEST_ARENA_PET{.nPetID = nPetID}, action);
}

void ArenaPackets::Send_ReqSelectArenaDeckPreset(
    const PacketListener<_PACKET_RESPONSE_SELECT_ARENA_DECK_PRESET>& action, int32_t nSelectPreset)
{
    request(_PACKET_REQUEST_SELECT_ARENA_DECK_PRESET{.nSelectPreset = nSelectPreset}, action);
}

// Names only the zone: unlike Send_ReqArenaPartyJoin(), it passes no party ID.
void ArenaPackets::Send_ReqRejoinArenaParty(const PacketListener<_PACKET_RESPONSE_RE_JOIN_ARENA_PARTY>& action,
                                            int32_t nZoneID)
{
    request(_PACKET_REQUEST_RE_JOIN_ARENA_PARTY{.nZoneID = nZoneID}, action);
}

void ArenaPackets::Send_ReqBuyArenaItem(const PacketListener<_PACKET_RESPONSE_BUY_ARENA_ITEM>& action, int32_t nShopID,
                                        int32_t nCount)
{
    request(_PACKET_REQUEST_BUY_ARENA_ITEM{.nShopID = nShopID, .nCount = nCount}, action);
}

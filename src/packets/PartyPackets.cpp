/*
 * Builds the request packets for parties and passes them to PacketDispatcher. Apart from
 * Send_ReqPartyStart(), the methods use request(), which registers `action` for the next reply of
 * its type and remembers the request until that reply arrives. If the connection is missing or
 * closes first, the listener gets an empty reply with nReturnCode -1, provided that the reply has
 * this field. Arguments are sent as given, without checks, so refusals come back through the
 * listener.
 */
#include "packets/PartyPackets.h"

#include "net/protocol/packets/Dungeons.h"
#include "net/protocol/packets/Party.h"

void PartyPackets::Send_ReqPartyCreate(const PacketListener<_PACKET_RESPONSE_PARTY_CREATE>& action, int32_t nZoneID)
{
    request(_PACKET_REQUEST_PARTY_CREATE{.nZoneID = nZoneID}, action);
}

void PartyPackets::Send_ReqPartyFind(const PacketListener<_PACKET_RESPONSE_PARTY_FIND>& action, int32_t nZoneID)
{
    request(_PACKET_REQUEST_PARTY_FIND{.nZoneID = nZoneID}, action);
}

void PartyPackets::Send_ReqPartyJoin(const PacketListener<_PACKET_RESPONSE_PARTY_JOIN>& action, int32_t nPartyID)
{
    request(_PACKET_REQUEST_PARTY_JOIN{.nPartyID = nPartyID}, action);
}

// The ids go into an array of fixed length in the packet. If that array had 5 elements, 3 ids
// would be followed by two zeros, and of 7 ids the last two would be dropped without notice.
void PartyPackets::Send_ReqPartyMemberFind(const PacketListener<_PACKET_RESPONSE_PARTYMEMBER_FIND>& action,
                                           int32_t nType, std::span<const uint32_t> dwFriendIDs)
{
    request(_PACKET_REQUEST_PARTYMEMBER_FIND{.nType = nType, .dwFriendIDs = arrayOf(dwFriendIDs)}, action);
}

void PartyPackets::Send_ReqPartyInvite(const PacketListener<_PACKET_RESPONSE_PARTY_INVITE>& action, int32_t nPartyID,
                                       uint32_t dwPlayerID)
{
    request(_PACKET_REQUEST_PARTY_INVITE{.nPartyID = nPartyID, .dwPlayerID = dwPlayerID}, action);
}

// Answers with the same nPartyID that the caller passes in; nothing about an invitation is stored
// here.
void PartyPackets::Send_ReqPartyReply(const PacketListener<_PACKET_RESPONSE_PARTY_REPLY>& action, int32_t nPartyID,
                                      int32_t nAllow)
{
    request(_PACKET_REQUEST_PARTY_REPLY{.nPartyID = nPartyID, .nAllow = nAllow}, action);
}

void PartyPackets::Send_ReqPartyExit(const PacketListener<_PACKET_RESPONSE_PARTY_EXIT>& action, int32_t nPartyID,
                                     uint32_t dwPlayerID)
{
    // The player is named explicitly, so the caller has to pass an id even when it means the local
    // player.
    request(_PACKET_REQUEST_PARTY_EXIT{.nPartyID = nPartyID, .dwPlayerID = dwPlayerID}, action);
}

void PartyPackets::Send_ReqPartyLeader(const PacketListener<_PACKET_RESPONSE_PARTY_LEADER>& action, int32_t nPartyID,
                                       uint32_t dwPlayerID)
{
    request(_PACKET_REQUEST_PARTY_LEADER{.nPartyID = nPartyID, .dwPlayerID = dwPlayerID}, action);
}

void PartyPackets::Send_ReqPartyName(const PacketListener<_PACKET_RESPONSE_PARTY_NAME>& action, int32_t nPartyID,
                                     std::string_view szPartyName)
{
    request(_PACKET_REQUEST_PARTY_NAME{.nPartyID = nPartyID, .szPartyName = szPartyName}, action);
}

// nAutoJoin is the wanted setting, not a toggle: the method does not know the current value.
void PartyPackets::Send_ReqPartyAutoJoin(const PacketListener<_PACKET_RESPONSE_PARTY_AUTOJOIN>& action,
                                         int32_t nPartyID, int32_t nAutoJoin)
{
    request(_PACKET_REQUEST_PARTY_AUTOJOIN{.nPartyID = nPartyID, .nAutoJoin = nAutoJoin}, action);
}

void PartyPackets::Send_ReqPartyPrivate(const PacketListener<_PACKET_RESPONSE_PARTY_PRIVATE>& action, int32_t nPartyID,
                                        int32_t nPrivate)
{
    request(_PACKET_REQUEST_PARTY_PRIVATE{.nPartyID = nPartyID, .nPrivate = nPrivate}, action);
}

void PartyPackets::Send_ReqPartyZone(const PacketListener<_PACKET_RESPONSE_PARTY_ZONE>& action, int32_t nPartyID,
                                     int32_t nZoneID, int32_t nTargetID)
{
    request(_PACKET_REQUEST_PARTY_ZONE{.nPartyID = nPartyID, .nZoneID = nZoneID, .nTargetID = nTargetID}, action);
}

// Uses Send() instead of request(): no listener is registered, nothing is added to awaited_, and
// the clicked control is not debounced. The result is dropped, so a caller does not notice a
// missing connection.
void PartyPackets::Send_ReqPartyStart(int32_t nPartyID, int32_t nZoneID)
{
    Send(_PACKET_REQUEST_PARTY_START{.nPartyID = nPartyID, .nZoneID = nZoneID});
}

void PartyPackets::Send_ReqPartyCondition(const PacketListener<_PACKET_RESPONSE_PARTY_CONDITION>& action,
                                          int32_t nPartyID, int32_t nBattlePower, int32_t nLevel)
{
    // The packet declares nLevel before nBattlePower, the reverse of the parameters. Designated
    // initializers have to follow the order of the fields, and the names keep the two values from
    // being swapped.
    request(_PACKET_REQUEST_PARTY_CONDITION{.nPartyID = nPartyID, .nLevel = nLevel, .nBattlePower = nBattlePower},
            action);
}

void PartyPackets::Send_ReqPartyAutoMatch(const PacketListener<_PACKET_RESPONSE_PARTY_AUTO_MATCH>& action,
                                          int32_t nPartyID, int32_t nZoneID)
{
    request(_PACKET_REQUEST_PARTY_AUTO_MATCH{.nPartyID = nPartyID, .nZoneID = nZoneID}, action);
}

// The packet has no arguments, so the reply is matched by its id alone, as for the other requests.
void PartyPackets::Send_ReqPartyLeaderEntrust(const PacketListener<_PACKET_RESPONSE_PARTY_LEADER_ENTRUST>& action)
{
    request(_PACKET_REQUEST_PARTY_LEADER_ENTRUST{}, action);
}

void PartyPackets::Send_ReqEntrustInfo(const PacketListener<_PACKET_RESPONSE_ENTRUST_INFO>& action)
{
    request(_PACKET_REQUEST_ENTRUST_INFO{}, action);
}

void PartyPackets::Send_ReqEntrustReply(const PacketListener<_PACKET_RESPONSE_ENTRUST_REPLY>& action, int32_t nReply)
{
    request(_PACKET_REQUEST_ENTRUST_REPLY{.nReply = nReply}, action);
}

// Two calls in quick succession with the same listener register it once but leave two entries in
// awaited_, so it stays registered until the second reply.
void PartyPackets::Send_ReqPartyOffenceDungeonData(
    const PacketListener<_PACKET_RESPONSE_PARTY_OFFENCE_DUNGEON_DATA>& action)
{
    request(_PACKET_REQUEST_PARTY_OFFENCE_DUNGEON_DATA{}, action);
}

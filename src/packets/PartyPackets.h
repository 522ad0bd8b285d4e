/*
 * Declares the party requests, which the window code calls with a listener for the reply. The
 * reply types are only declared in place, with `struct` inside the parameter lists, so this header
 * does not need the packet definitions.
 */
#pragma once

#include "net/protocol/Enums.h"
#include "packets/PacketDispatcher.h"

/* Inherits PacketDispatcher virtually, because PacketManager combines several such classes: they
   have to share one socket, one set of listeners and one list of awaited replies. Without
   `virtual`, a reply could reach a dispatcher that knows nothing of the request. */
class PartyPackets : public virtual PacketDispatcher
{
public:
    void Send_ReqPartyCreate(const PacketListener<struct _PACKET_RESPONSE_PARTY_CREATE>& action, int32_t nZoneID);
    void Send_ReqPartyFind(const PacketListener<struct _PACKET_RESPONSE_PARTY_FIND>& action, int32_t nZoneID);
    void Send_ReqPartyJoin(const PacketListener<struct _PACKET_RESPONSE_PARTY_JOIN>& action, int32_t nPartyID);
    /* The ids are copied into the packet and sent before the method returns, so the span only has
       to stay valid during the call. */
    void Send_ReqPartyMemberFind(const PacketListener<struct _PACKET_RESPONSE_PARTYMEMBER_FIND>& action, int32_t nType,
                                 std::span<const uint32_t> dwFriendIDs);
    void Send_ReqPartyInvite(const PacketListener<struct _PACKET_RESPONSE_PARTY_INVITE>& action, int32_t nPartyID,
                             uint32_t dwPlayerID);
    void Send_ReqPartyReply(const PacketListener<struct _PACKET_RESPONSE_PARTY_REPLY>& action, int32_t nPartyID,
                            int32_t nAllow);
    void Send_ReqPartyExit(const PacketListener<struct _PACKET_RESPONSE_PARTY_EXIT>& action, int32_t nPartyID,
                           uint32_t dwPlayerID);
    void Send_ReqPartyLeader(const PacketListener<struct _PACKET_RESPONSE_PARTY_LEADER>& action, int32_t nPartyID,
                             uint32_t dwPlayerID);
    /* The view, too, is needed only during the call. */
    void Send_ReqPartyName(const PacketListener<struct _PACKET_RESPONSE_PARTY_NAME>& action, int32_t nPartyID,
                           std::string_view szPartyName);
    void Send_ReqPartyAutoJoin(const PacketListener<struct _PACKET_RESPONSE_PARTY_AUTOJOIN>& action, int32_t nPartyID,
                               int32_t nAutoJoin);
    void Send_ReqPartyPrivate(const PacketListener<struct _PACKET_RESPONSE_PARTY_PRIVATE>& action, int32_t nPartyID,
                              int32_t nPrivate);
    void Send_ReqPartyZone(const PacketListener<struct _PACKET_RESPONSE_PARTY_ZONE>& action, int32_t nPartyID,
                           int32_t nZoneID, int32_t nTargetID);
    /* Takes no listener, so neither a reply nor a failed send is reported to the caller. */
    void Send_ReqPartyStart(int32_t nPartyID, int32_t nZoneID);
    /* nBattlePower comes before nLevel. Both are int32_t, so the compiler accepts swapped
       arguments. */
    void Send_ReqPartyCondition(const PacketListener<struct _PACKET_RESPONSE_PARTY_CONDITION>& action, int32_t nPartyID,
                                int32_t nBattlePower, int32_t nLevel);
    void Send_ReqPartyAutoMatch(const PacketListener<struct _PACKET_RESPONSE_PARTY_AUTO_MATCH>& action,
                                int32_t nPartyID, int32_t nZoneID);
    void Send_ReqPartyLeaderEntrust(const PacketListener<struct _PACKET_RESPONSE_PARTY_LEADER_ENTRUST>& action);
    void Send_ReqEntrustInfo(const PacketListener<struct _PACKET_RESPONSE_ENTRUST_INFO>& action);
    void Send_ReqEntrustReply(const PacketListener<struct _PACKET_RESPONSE_ENTRUST_REPLY>& action, int32_t nReply);
    void
    Send_ReqPartyOffenceDungeonData(const PacketListener<struct _PACKET_RESPONSE_PARTY_OFFENCE_DUNGEON_DATA>& action);
};

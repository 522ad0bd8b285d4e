/*
 * Declares the arena requests, each with a listener for one reply type first and the values of the
 * packet after it. The listener's type fixes the reply type, which is how the result of covered()
 * converts to the right listener. Writing `struct` before a packet name declares the type on the
 * spot, so this header does not need the packet definitions; code that reads fields of a reply
 * must include them. The virtual base lets a class that combines several packet groups share one
 * PacketDispatcher.
 */
#pragma once

#include "net/protocol/Enums.h"
#include "packets/PacketDispatcher.h"

/// Packets of the single arena and the team arena.
class ArenaPackets : public virtual PacketDispatcher
{
public:
    // The player's own ID is no parameter, because the method takes it from the local user data.
    void Send_ReqEnterArena(const PacketListener<struct _PACKET_RESPONSE_ENTER_ARENA>& action, int32_t nDuelPlayerID,
                            int32_t nZoneID);
    // The last three parameters have the same type, so the compiler does not notice if a caller
    // swaps them.
    void Send_ReqArenaResult(const PacketListener<struct _PACKET_REPONSE_ARENA_RESULT>& action,
                             const struct _ARENA_DATA& opponent, int32_t nMyRanking, int32_t nWin, int32_t nZoneID);
    void Send_ReqArenaReward(const PacketListener<struct _PACKET_RESPONSE_ARENA_REWARD>& action, int32_t nArenaID);
    void Send_ReqArenaPartyCreate(const PacketListener<struct _PACKET_RESPONSE_ARENA_PARTY_CREATE>& action);
    void Send_ReqArenaPartyInvite(const PacketListener<struct _PACKET_RESPONSE_ARENA_PARTY_INVITE>& action,
                                  int32_t nPartyID, uint32_t dwPlayerID);
    void Send_ReqArenaPartyJoin(const PacketListener<struct _PACKET_RESPONSE_ARENA_PARTY_JOIN>& action,
                                int32_t nPartyID);
    void Send_ReqArenaPartyReplay(const PacketListener<struct _PACKET_RESPONSE_ARENA_PARTY_REPLY>& action,
                                  int32_t nPartyID, int32_t nAllow);
    void Send_ReqArenaPartyExit(const PacketListener<struct _PACKET_RESPONSE_ARENA_PARTY_EXIT>& action,
                                int32_t nPartyID, uint32_t dwPlayerID);
    void Send_ReqArenaPartyLeader(const PacketListener<struct _PACKET_RESPONSE_ARENA_PARTY_LEADER>& action,
                                  int32_t nPartyID, uint32_t dwPlayerID);
    void Send_ReqArenaPartyLiaise(const PacketListener<struct _PACKET_RESPONSE_ARENA_PARTY_LIAISE>& action,
                                  int32_t nPartyID);
    // Accepts any contiguous list of IDs, such as a std::vector<uint32_t>.
    void Send_reqArenaPartyMemberFind(const PacketListener<struct _PACKET_RESPONSE_ARENA_PARTYMEMBER_FIND>& action,
                                      int32_t nType, std::span<const uint32_t> dwFriendIDs);
    void Send_reqCreateArenaBuff(const PacketListener<struct _PACKET_RESPONSE_CREATE_ARENA_BUFF>& action);
    void Send_reqGetArenaBuff(const PacketListener<struct _PACKET_RESPONSE_GET_ARENA_BUFF>& action, int32_t nBuffID);
    void Send_reqArenaTeamReady(const PacketListener<struct _PACKET_RESPONSE_ARENA_TEAM_READY>& action);
    void Send_ReqArenaReEnterInfo(const PacketListener<struct _PACKET_RESPONSE_ARENA_RE_ENTER_INFO>& action);
    void Send_ReqArenaFirstPenalty(const PacketListener<struct _PACKET_RESPONSE_TEAM_ARENA_FIRST_PENALTY>& action);
    void Send_ReqArenaPet(const PacketListener<struct _PACKET_RESPONSE_ARENA_PET>& action, int32_t nPetID);
    void Send_ReqSelectArenaDeckPreset(const PacketListener<struct _PACKET_RESPONSE_SELECT_ARENA_DECK_PRESET>& action,
                                       int32_t nSelectPreset);
    void Send_ReqRejoinArenaParty(const PacketListener<struct _PACKET_RESPONSE_RE_JOIN_ARENA_PARTY>& action,
                                  int32_t nZoneID);
    // The shop ID comes before the count: the arguments 12 and 3 send `nShopID` 12 and `nCount` 3.
    void Send_ReqBuyArenaItem(const PacketListener<struct _PACKET_RESPONSE_BUY_ARENA_ITEM>& action, int32_t nShopID,
                              int32_t nCount);
};

/*
 * Declares the send methods for chat, mail and player relations. All but Send_ReqPlayerChat take a
 * listener typed by the response, and from Send_ReqSabuList onwards the methods also accept an
 * optional debug listener typed by the request. Packet structs are only named here, so a change to
 * a packet's fields does not force the users of this header to rebuild unless they include that
 * packet too. Like the other groups it derives virtually from the dispatcher, which the most
 * derived class constructs.
 */
#pragma once

#include "net/protocol/Enums.h"
#include "packets/PacketDispatcher.h"

/// Packets of chat, mail, and relations between players, such as friends, couples and mentors.
class SocialPackets : public virtual PacketDispatcher
{
public:
    // The type sent can differ from the one asked for: CHATTYPE_NOTICE is replaced by region chat,
    // and the void return gives the caller no sign of it.
    void Send_ReqPlayerChat(eCHATTYPE eChatType, std::string_view szMessage);
    // Recipient and message are both string views, so swapping them compiles and would send the
    // message text as the player name.
    void Send_ReqPlayerWhisper(const PacketListener<struct _PACKET_RESPONSE_PLAYER_WHISPER>& action,
                               std::string_view szRecvPlayer, std::string_view szMessage);
    void Send_ReqUseSpeaker(const PacketListener<struct _PACKET_RESPONSE_USE_SPEAKER>& action, int32_t nItemSerial,
                            int32_t nCount, std::string_view szMessage);
    void Send_ReqChatBlock(const PacketListener<struct _PACKET_RESPONSE_CHAT_BLOCK>& action, eCHATBLOCK eChatBlock,
                           std::string_view szNickName);
    void Send_ReqMail(const PacketListener<struct _PACKET_RESPONSE_RECV_MAIL>& action, uint32_t dwMailID);
    // A std::vector or std::array of uint32_t converts to the span without a copy, but a container
    // of int32_t does not. The span only refers to the ids, so they must outlive the call.
    void Send_ReqMails(const PacketListener<struct _PACKET_RESPONSE_RECV_MAILS>& action,
                       std::span<const uint32_t> dwMailID);
    void Send_ReqFriendGift(const PacketListener<struct _PACKET_RESPONSE_FRIEND_GIFT>& action, uint32_t dwFriendID);
    void Send_ReqFriendsGift(const PacketListener<struct _PACKET_RESPONSE_FRIENDS_GIFT>& action,
                             std::span<const uint32_t> dwFriendIDs);
    void Send_ReqUnregistEnemy(const PacketListener<struct _PACKET_RESPONSE_UNREGIST_ENEMY>& action,
                               uint32_t dwEnemyID);
    void Send_ReqCoupleEquip(const PacketListener<struct _PACKET_RESPONSE_COUPLE_EQUIP>& action, int32_t nSerial,
                             int32_t nCouplePreset, eCOUPLEEQUIPSLOT eCoupleSlot);
    void Send_ReqCoupleUnequip(const PacketListener<struct _PACKET_RESPONSE_COUPLE_UNEQUIP>& action, int32_t nSerial,
                               int32_t nCouplePreset, eCOUPLEEQUIPSLOT eCoupleSlot);
    void Send_ReqCoupleBreakup(const PacketListener<struct _PACKET_RESPONSE_COUPLE_BREAKUP>& action,
                               std::span<const uint32_t> dwPlayerID);
    void Send_ReqCoupleAllow(const PacketListener<struct _PACKET_RESPONSE_COUPLE_ALLOW>& action,
                             std::span<const uint32_t> dwPlayerID);
    // Both ids are uint32_t and are told apart only by position: the player comes first, then the
    // couple.
    void Send_ReqCoupleHeart(const PacketListener<struct _PACKET_RESPONSE_COUPLE_HEART>& action, uint32_t dwPlayerID,
                             uint32_t dwCoupleID);
    void Send_ReqCoupleTeleport(const PacketListener<struct _PACKET_RESPONSE_COUPLE_TELEPORT>& action,
                                uint32_t dwCoupleID);
    // Takes no player id because the definition uses the one from user(), so this cannot ask for
    // another player's list.
    void Send_ReqSabuList(const PacketListener<struct _PACKET_RESPONSE_SABU_LIST>& action,
                          const DebugListener<struct _PACKET_REQUEST_SABU_LIST>& actionDebug = {});
    void Send_ReqRegistSabu(const PacketListener<struct _PACKET_RESPONSE_REGIST_SABU>& action,
                            const DebugListener<struct _PACKET_REQUEST_REGIST_SABU>& actionDebug = {});
    void Send_ReqUnregistSabu(const PacketListener<struct _PACKET_RESPONSE_UNREGIST_SABU>& action,
                              const DebugListener<struct _PACKET_REQUEST_UNREGIST_SABU>& actionDebug = {});
    void Send_ReqRegistJeja(const PacketListener<struct _PACKET_RESPONSE_REGIST_JEJA>& action, uint32_t dwSajeID,
                            const DebugListener<struct _PACKET_REQUEST_REGIST_JEJA>& actionDebug = {});
    void Send_ReqUnregistJeja(const PacketListener<struct _PACKET_RESPONSE_UNREGIST_JEJA>& action, uint32_t dwSajeID,
                              const DebugListener<struct _PACKET_REQUEST_UNREGIST_JEJA>& actionDebug = {});
    // Two ids of the same type come before nAllow, first dwSajeID and then dwPlayerID, so a
    // swapped pair is not caught by the compiler.
    void Send_ReqAllowJeja(const PacketListener<struct _PACKET_RESPONSE_ALLOW_JEJA>& action, uint32_t dwSajeID,
                           uint32_t dwPlayerID, int32_t nAllow,
                           const DebugListener<struct _PACKET_REQUEST_ALLOW_JEJA>& actionDebug = {});
    void Send_ReqSajeMemberInfo(const PacketListener<struct _PACKET_RESPONSE_SAJE_MEMBER_INFO>& action,
                                uint32_t dwSajeID,
                                const DebugListener<struct _PACKET_REQUEST_SAJE_MEMBER_INFO>& actionDebug = {});
    void Send_ReqSabuListVisible(const PacketListener<struct _PACKET_RESPONSE_SABU_LIST_VISIBLE>& action,
                                 uint32_t dwSajeID,
                                 const DebugListener<struct _PACKET_REQUEST_SABU_LIST_VISIBLE>& actionDebug = {});
};

/*
 * Builds one request struct per call for chat, mail, friends, couples and the sabu, saje and jeja
 * relations. Player chat goes out through Send without a listener, the couple teleport through
 * requestAndStay, and the rest through request with a listener for the response. Arguments pass
 * through as given, except that notice chat becomes region chat. Three sabu calls take no id and
 * fill in dwPlayerID from user(), and lists of ids pass through arrayOf on their way into the
 * packet.
 */
#include "packets/SocialPackets.h"

#include "net/protocol/packets/Chat.h"
#include "net/protocol/packets/Friends.h"
#include "net/protocol/packets/Items.h"
#include "net/protocol/packets/Player.h"
#include "net/protocol/records/User.h"
#include "player/User.h"

void SocialPackets::Send_ReqPlayerChat(eCHATTYPE eChatType, std::string_view szMessage)
{
    // The type is passed by value, so this change does not reach the caller's variable.
    // CHATTYPE_NOTICE with the text "hi" leaves as CHATTYPE_REGION with the same text, and other
    // types stay as they are. The check must come before the packet is built, because the struct
    // takes its value at that point.
    if (eChatType == eCHATTYPE::CHATTYPE_NOTICE)
        eChatType = eCHATTYPE::CHATTYPE_REGION; // notices are reserved for the server
    Send(_PACKET_REQUEST_PLAYER_CHAT{.eChatType = eChatType, .szMessage = szMessage});
}

void SocialPackets::Send_ReqPlayerWhisper(const PacketListener<_PACKET_RESPONSE_PLAYER_WHISPER>& action,
                                          std::string_view szRecvPlayer, std::string_view szMessage)
{
    // The recipient is given as text, not as a player id, and unlike player chat this call takes a
    // listener for the response.
    request(_PACKET_REQUEST_PLAYER_WHISPER{.szRecvPlayer = szRecvPlayer, .szMessage = szMessage}, action);
}

void SocialPackets::Send_ReqUseSpeaker(const PacketListener<_PACKET_RESPONSE_USE_SPEAKER>& action, int32_t nItemSerial,
                                       int32_t nCount, std::string_view szMessage)
{
    // Item and text travel in one request, so there is no separate call to use the item first.
    // This method does not touch any local item count.
    request(_PACKET_REQUEST_USE_SPEAKER{.nItemSerial = nItemSerial, .nCount = nCount, .szMessage = szMessage}, action);
}

void SocialPackets::Send_ReqChatBlock(const PacketListener<_PACKET_RESPONSE_CHAT_BLOCK>& action, eCHATBLOCK eChatBlock,
                                      std::string_view szNickName)
{
    // The player is identified by nickname, and eChatBlock is forwarded unchanged, so this one
    // method serves each value of the enum.
    request(_PACKET_REQUEST_CHAT_BLOCK{.eChatBlock = eChatBlock, .szNickName = szNickName}, action);
}

void SocialPackets::Send_ReqMail(const PacketListener<_PACKET_RESPONSE_RECV_MAIL>& action, uint32_t dwMailID)
{
    request(_PACKET_REQUEST_RECV_MAIL{.dwMailID = dwMailID}, action);
}

void SocialPackets::Send_ReqMails(const PacketListener<_PACKET_RESPONSE_RECV_MAILS>& action,
                                  std::span<const uint32_t> dwMailID)
{
    // The field holds a list in spite of its singular name: ids 4, 9 and 15 go out in one packet
    // with one listener, where Send_ReqMail would need three calls. The length of the list is not
    // checked here.
    request(_PACKET_REQUEST_RECV_MAILS{.dwMailID = arrayOf(dwMailID)}, action);
}

void SocialPackets::Send_ReqFriendGift(const PacketListener<_PACKET_RESPONSE_FRIEND_GIFT>& action, uint32_t dwFriendID)
{
    request(_PACKET_REQUEST_FRIEND_GIFT{.dwFriendID = dwFriendID}, action);
}

void SocialPackets::Send_ReqFriendsGift(const PacketListener<_PACKET_RESPONSE_FRIENDS_GIFT>& action,
                                        std::span<const uint32_t> dwFriendIDs)
{
    // One listener covers the whole list, whereas looping over Send_ReqFriendGift would make one
    // request per friend.
    request(_PACKET_REQUEST_FRIENDS_GIFT{.dwFriendIDs = arrayOf(dwFriendIDs)}, action);
}

void SocialPackets::Send_ReqUnregistEnemy(const PacketListener<_PACKET_RESPONSE_UNREGIST_ENEMY>& action,
                                          uint32_t dwEnemyID)
{
    request(_PACKET_REQUEST_UNREGIST_ENEMY{.dwEnemyID = dwEnemyID}, action);
}

void SocialPackets::Send_ReqCoupleEquip(const PacketListener<_PACKET_RESPONSE_COUPLE_EQUIP>& action, int32_t nSerial,
                                        int32_t nCouplePreset, eCOUPLEEQUIPSLOT eCoupleSlot)
{
    request(
        _PACKET_REQUEST_COUPLE_EQUIP{.nSerial = nSerial, .nCouplePreset = nCouplePreset, .eCoupleSlot = eCoupleSlot},
        action);
}

void SocialPackets::Send_ReqCoupleUnequip(const PacketListener<_PACKET_RESPONSE_COUPLE_UNEQUIP>& action,
                                          int32_t nSerial, int32_t nCouplePreset, eCOUPLEEQUIPSLOT eCoupleSlot)
{
    // Fills the same fields as the equip request; only the struct, and with it the response type,
    // tells the two actions apart.
    request(
        _PACKET_REQUEST_COUPLE_UNEQUIP{.nSerial = nSerial, .nCouplePreset = nCouplePreset, .eCoupleSlot = eCoupleSlot},
        action);
}

void SocialPackets::Send_ReqCoupleBreakup(const PacketListener<_PACKET_RESPONSE_COUPLE_BREAKUP>& action,
                                          std::span<const uint32_t> dwPlayerID)
{
    // A single player must still be passed as a range of one element, because the field takes a
    // list; Send_ReqCoupleAllow works the same way.
    request(_PACKET_REQUEST_COUPLE_BREAKUP{.dwPlayerID = arrayOf(dwPlayerID)}, action);
}

void SocialPackets::Send_ReqCoupleAllow(const PacketListener<_PACKET_RESPONSE_COUPLE_ALLOW>& action,
                                        std::span<const uint32_t> dwPlayerID)
{
    request(_PACKET_REQUEST_COUPLE_ALLOW{.dwPlayerID = arrayOf(dwPlayerID)}, action);
}

void SocialPackets::Send_ReqCoupleHeart(const PacketListener<_PACKET_RESPONSE_COUPLE_HEART>& action,
                                        uint32_t dwPlayerID, uint32_t dwCoupleID)
{
    request(_PACKET_REQUEST_COUPLE_HEART{.dwPlayerID = dwPlayerID, .dwCoupleID = dwCoupleID}, action);
}

void SocialPackets::Send_ReqCoupleTeleport(const PacketListener<_PACKET_RESPONSE_COUPLE_TELEPORT>& action,
                                           uint32_t dwCoupleID)
{
    // This call uses requestAndStay where its neighbours use request. Keep the difference when
    // changing these methods together.
    requestAndStay(_PACKET_REQUEST_COUPLE_TELEPORT{.dwCoupleID = dwCoupleID}, action);
}

void SocialPackets::Send_ReqSabuList(const PacketListener<_PACKET_RESPONSE_SABU_LIST>& action,
                                     const DebugListener<_PACKET_REQUEST_SABU_LIST>& actionDebug)
{
    // The id is read from user() at the moment of the call, so the user data must already be
    // filled in; otherwise the packet carries whatever stands there.
    request(_PACKET_REQUEST_SABU_LIST{.dwPlayerID = user().dwPlayerID}, action, actionDebug);
}

void SocialPackets::Send_ReqRegistSabu(const PacketListener<_PACKET_RESPONSE_REGIST_SABU>& action,
                                       const DebugListener<_PACKET_REQUEST_REGIST_SABU>& actionDebug)
{
    // With no id parameter, a caller can register only the player held by user(), and the same
    // goes for unregistering below.
    request(_PACKET_REQUEST_REGIST_SABU{.dwPlayerID = user().dwPlayerID}, action, actionDebug);
}

void SocialPackets::Send_ReqUnregistSabu(const PacketListener<_PACKET_RESPONSE_UNREGIST_SABU>& action,
                                         const DebugListener<_PACKET_REQUEST_UNREGIST_SABU>& actionDebug)
{
    request(_PACKET_REQUEST_UNREGIST_SABU{.dwPlayerID = user().dwPlayerID}, action, actionDebug);
}

void SocialPackets::Send_ReqRegistJeja(const PacketListener<_PACKET_RESPONSE_REGIST_JEJA>& action, uint32_t dwSajeID,
                                       const DebugListener<_PACKET_REQUEST_REGIST_JEJA>& actionDebug)
{
    // Here the caller names the other side by dwSajeID, and the player's own id is not filled in
    // as it is in the sabu calls above.
    request(_PACKET_REQUEST_REGIST_JEJA{.dwSajeID = dwSajeID}, action, actionDebug);
}

void SocialPackets::Send_ReqUnregistJeja(const PacketListener<_PACKET_RESPONSE_UNREGIST_JEJA>& action,
                                         uint32_t dwSajeID,
                                         const DebugListener<_PACKET_REQUEST_UNREGIST_JEJA>& actionDebug)
{
    request(_PACKET_REQUEST_UNREGIST_JEJA{.dwSajeID = dwSajeID}, action, actionDebug);
}

void SocialPackets::Send_ReqAllowJeja(const PacketListener<_PACKET_RESPONSE_ALLOW_JEJA>& action, uint32_t dwSajeID,
                                      uint32_t dwPlayerID, int32_t nAllow,
                                      const DebugListener<_PACKET_REQUEST_ALLOW_JEJA>& actionDebug)
{
    // nAllow is an int32_t and not a bool, and it is not reduced to 0 or 1 on the way, so a value
    // such as 2 would go out as 2.
    request(_PACKET_REQUEST_ALLOW_JEJA{.dwSajeID = dwSajeID, .dwPlayerID = dwPlayerID, .nAllow = nAllow}, action,
            actionDebug);
}

void SocialPackets::Send_ReqSajeMemberInfo(const PacketListener<_PACKET_RESPONSE_SAJE_MEMBER_INFO>& action,
                                           uint32_t dwSajeID,
                                           const DebugListener<_PACKET_REQUEST_SAJE_MEMBER_INFO>& actionDebug)
{
    request(_PACKET_REQUEST_SAJE_MEMBER_INFO{.dwSajeID = dwSajeID}, action, actionDebug);
}

void SocialPackets::Send_ReqSabuListVisible(const PacketListener<_PACKET_RESPONSE_SABU_LIST_VISIBLE>& action,
                                            uint32_t dwSajeID,
                                            const DebugListener<_PACKET_REQUEST_SABU_LIST_VISIBLE>& actionDebug)
{
    // Only dwSajeID is filled in. The caller cannot state here whether the list should be shown or
    // hidden.
    request(_PACKET_REQUEST_SABU_LIST_VISIBLE{.dwSajeID = dwSajeID}, action, actionDebug);
}

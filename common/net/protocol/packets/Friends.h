/*
 * Declares the plain data packets for gifts between friends and for mentor and disciple links,
 * each a struct paired with an integer constant. That constant is also the default of nID, so a
 * freshly constructed packet already carries its own number and a sender fills in only the rest.
 * Requests and responses have neighbouring numbers, such as 16901 with 16902. FIELDS names the
 * members in declaration order, nID first, so a member added to a struct has to be added to that
 * list as well.
 */
#pragma once

// Gifts to friends; mentors (sabu) and their disciples (jeja).

#include "engine/Fields.h"
#include "net/protocol/records/Groups.h"
#include "net/protocol/records/User.h"

#include <array>
#include <cstdint>

// ---- Gifts -----------------------------------------------------------------------------------------------

constexpr int32_t _PACKET_REQUEST_FRIEND_GIFT_ID = 16901;
struct _PACKET_REQUEST_FRIEND_GIFT
{
    int32_t nID = _PACKET_REQUEST_FRIEND_GIFT_ID;
    uint32_t dwFriendID = 0;

    FIELDS(nID, dwFriendID)
};

constexpr int32_t _PACKET_RESPONSE_FRIEND_GIFT_ID = 16902;
// Repeats the friend's ID, so the receiver can match the answer to a friend without remembering
// what it asked. nReturnCode starts at 0, so a sender that never sets it reports 0.
struct _PACKET_RESPONSE_FRIEND_GIFT
{
    int32_t nID = _PACKET_RESPONSE_FRIEND_GIFT_ID;
    int32_t nReturnCode = 0;
    uint32_t dwFriendID = 0;
    int32_t nSocialPoint = 0;

    FIELDS(nID, nReturnCode, dwFriendID, nSocialPoint)
};

constexpr int32_t _PACKET_REQUEST_FRIENDS_GIFT_ID = 16903;
struct _PACKET_REQUEST_FRIENDS_GIFT
{
    int32_t nID = _PACKET_REQUEST_FRIENDS_GIFT_ID;
    // Takes 50 IDs of 4 bytes, 200 bytes, however many friends are meant. No count goes with them:
    // with three IDs set, the other 47 stay 0, and the reader must tell used slots by their
    // contents.
    std::array<uint32_t, 50> dwFriendIDs{};

    FIELDS(nID, dwFriendIDs)
};

constexpr int32_t _PACKET_RESPONSE_FRIENDS_GIFT_ID = 16904;
struct _PACKET_RESPONSE_FRIENDS_GIFT
{
    int32_t nID = _PACKET_RESPONSE_FRIENDS_GIFT_ID;
    int32_t nReturnCode = 0;
    std::array<uint32_t, 50> dwFriendIDs{};
    int32_t nSocialPoint = 0;

    FIELDS(nID, nReturnCode, dwFriendIDs, nSocialPoint)
};

// ---- Mentors and disciples -------------------------------------------------------------------------------

constexpr int32_t _PACKET_REQUEST_REGIST_SABU_ID = 17000;
// From here on requests are even and responses odd, the reverse of the gift packets.
struct _PACKET_REQUEST_REGIST_SABU
{
    int32_t nID = _PACKET_REQUEST_REGIST_SABU_ID;
    uint32_t dwPlayerID = 0;

    FIELDS(nID, dwPlayerID)
};

constexpr int32_t _PACKET_RESPONSE_REGIST_SABU_ID = 17001;
struct _PACKET_RESPONSE_REGIST_SABU
{
    int32_t nID = _PACKET_RESPONSE_REGIST_SABU_ID;
    int32_t nReturnCode = 0;

    FIELDS(nID, nReturnCode)
};

constexpr int32_t _PACKET_REQUEST_UNREGIST_SABU_ID = 17002;
struct _PACKET_REQUEST_UNREGIST_SABU
{
    int32_t nID = _PACKET_REQUEST_UNREGIST_SABU_ID;
    uint32_t dwPlayerID = 0;

    FIELDS(nID, dwPlayerID)
};

constexpr int32_t _PACKET_RESPONSE_UNREGIST_SABU_ID = 17003;
struct _PACKET_RESPONSE_UNREGIST_SABU
{
    int32_t nID = _PACKET_RESPONSE_UNREGIST_SABU_ID;
    int32_t nReturnCode = 0;

    FIELDS(nID, nReturnCode)
};

constexpr int32_t _PACKET_REQUEST_REGIST_JEJA_ID = 17004;
struct _PACKET_REQUEST_REGIST_JEJA
{
    int32_t nID = _PACKET_REQUEST_REGIST_JEJA_ID;
    uint32_t dwSajeID = 0;

    FIELDS(nID, dwSajeID)
};

constexpr int32_t _PACKET_RESPONSE_REGIST_JEJA_ID = 17005;
struct _PACKET_RESPONSE_REGIST_JEJA
{
    int32_t nID = _PACKET_RESPONSE_REGIST_JEJA_ID;
    int32_t nReturnCode = 0;

    FIELDS(nID, nReturnCode)
};

constexpr int32_t _PACKET_REQUEST_UNREGIST_JEJA_ID = 17006;
struct _PACKET_REQUEST_UNREGIST_JEJA
{
    int32_t nID = _PACKET_REQUEST_UNREGIST_JEJA_ID;
    uint32_t dwSajeID = 0;

    FIELDS(nID, dwSajeID)
};

constexpr int32_t _PACKET_RESPONSE_UNREGIST_JEJA_ID = 17007;
struct _PACKET_RESPONSE_UNREGIST_JEJA
{
    int32_t nID = _PACKET_RESPONSE_UNREGIST_JEJA_ID;
    int32_t nReturnCode = 0;

    FIELDS(nID, nReturnCode)
};

constexpr int32_t _PACKET_REQUEST_ALLOW_JEJA_ID = 17008;
// Both IDs are uint32_t, so swapping them still compiles. The answer repeats neither the IDs nor
// nAllow, so the sender must remember which request a return code belongs to.
struct _PACKET_REQUEST_ALLOW_JEJA
{
    int32_t nID = _PACKET_REQUEST_ALLOW_JEJA_ID;
    uint32_t dwSajeID = 0;
    uint32_t dwPlayerID = 0;
    int32_t nAllow = 0;

    FIELDS(nID, dwSajeID, dwPlayerID, nAllow)
};

constexpr int32_t _PACKET_RESPONSE_ALLOW_JEJA_ID = 17009;
struct _PACKET_RESPONSE_ALLOW_JEJA
{
    int32_t nID = _PACKET_RESPONSE_ALLOW_JEJA_ID;
    int32_t nReturnCode = 0;

    FIELDS(nID, nReturnCode)
};

constexpr int32_t _PACKET_REQUEST_SAJE_MEMBER_INFO_ID = 17010;
struct _PACKET_REQUEST_SAJE_MEMBER_INFO
{
    int32_t nID = _PACKET_REQUEST_SAJE_MEMBER_INFO_ID;
    uint32_t dwSajeID = 0;

    FIELDS(nID, dwSajeID)
};

constexpr int32_t _PACKET_RESPONSE_SAJE_MEMBER_INFO_ID = 17011;
struct _PACKET_RESPONSE_SAJE_MEMBER_INFO
{
    int32_t nID = _PACKET_RESPONSE_SAJE_MEMBER_INFO_ID;
    int32_t nReturnCode = 0;
    // Has no initialiser here, so what an unfilled record holds depends on the defaults inside
    // _SAJE_INFO.
    _SAJE_INFO SajeInfo;

    FIELDS(nID, nReturnCode, SajeInfo)
};

constexpr int32_t _PACKET_REQUEST_SABU_LIST_VISIBLE_ID = 17012;
struct _PACKET_REQUEST_SABU_LIST_VISIBLE
{
    int32_t nID = _PACKET_REQUEST_SABU_LIST_VISIBLE_ID;
    uint32_t dwSajeID = 0;

    FIELDS(nID, dwSajeID)
};

constexpr int32_t _PACKET_RESPONSE_SABU_LIST_VISIBLE_ID = 17013;
// Carries a single _SAJE in spite of LIST in its name; the array is in 17015.
struct _PACKET_RESPONSE_SABU_LIST_VISIBLE
{
    int32_t nID = _PACKET_RESPONSE_SABU_LIST_VISIBLE_ID;
    int32_t nReturnCode = 0;
    _SAJE Saje;

    FIELDS(nID, nReturnCode, Saje)
};

constexpr int32_t _PACKET_REQUEST_SABU_LIST_ID = 17014;
struct _PACKET_REQUEST_SABU_LIST
{
    int32_t nID = _PACKET_REQUEST_SABU_LIST_ID;
    uint32_t dwPlayerID = 0;

    FIELDS(nID, dwPlayerID)
};

constexpr int32_t _PACKET_RESPONSE_SABU_LIST_ID = 17015;
struct _PACKET_RESPONSE_SABU_LIST
{
    int32_t nID = _PACKET_RESPONSE_SABU_LIST_ID;
    int32_t nReturnCode = 0;
    // Ten entries with no count beside them, so a longer list has to be cut by the code that fills
    // this.
    std::array<_SABU_LIST, 10> SabuList;

    FIELDS(nID, nReturnCode, SabuList)
};

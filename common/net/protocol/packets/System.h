/*
 * Defines the packets that serve the connection itself rather than one part of the game. IDs 1 to
 * 6 are request and reply pairs, 201 to 210 pass between servers, and 90003 to 90006 are pushed
 * without being asked for. Several packets contain the whole user record of 205039 bytes, so a
 * change to _USER_DATA alters the size of each of them in systemPackets.
 */
#pragma once

// Heartbeat, notices, developer commands, and packets between servers.

#include "engine/Fields.h"
#include "engine/FixedText.h"
#include "engine/text/UserText.h"
#include "net/protocol/Enums.h"
#include "net/protocol/records/User.h"
#include "net/protocol/records/Values.h"

#include <array>
#include <cstdint>

// ---- The connection and commands -------------------------------------------------------------------------

constexpr int32_t _PACKET_REQUEST_COMMAND_ID = 1;
// The command travels as plain text in a fixed field of 1024 bytes, so the receiver has to parse
// it.
struct _PACKET_REQUEST_COMMAND
{
    int32_t nID = _PACKET_REQUEST_COMMAND_ID;
    FixedText<1024> szCommand;

    FIELDS(nID, szCommand)
};

constexpr int32_t _PACKET_RESPONSE_COMMAND_ID = 2;
// Returns the command text and the complete user record, so the receiver can replace its state
// whatever the command changed: 8 + 1024 + 205039 = 206071 bytes.
struct _PACKET_RESPONSE_COMMAND
{
    int32_t nID = _PACKET_RESPONSE_COMMAND_ID;
    int32_t nReturnCode = 0;
    FixedText<1024> szCommand;
    _USER_DATA UserData;

    FIELDS(nID, nReturnCode, szCommand, UserData)
};

constexpr int32_t _PACKET_REQUEST_HEARTBEAT_ID = 3;
struct _PACKET_REQUEST_HEARTBEAT
{
    int32_t nID = _PACKET_REQUEST_HEARTBEAT_ID;

    FIELDS(nID)
};

constexpr int32_t _PACKET_RESPONSE_HEARTBEAT_ID = 4;
// Besides showing that the connection is alive, the reply brings the server's clock: 12 bytes of
// numbers and an 8-byte time make 20.
struct _PACKET_RESPONSE_HEARTBEAT
{
    int32_t nID = _PACKET_RESPONSE_HEARTBEAT_ID;
    int32_t nReturnCode = 0;
    int32_t nPlayTime = 0;
    _DATETIME ServerTime;

    FIELDS(nID, nReturnCode, nPlayTime, ServerTime)
};

constexpr int32_t _PACKET_REQUEST_REFRESH_ID = 5;
struct _PACKET_REQUEST_REFRESH
{
    int32_t nID = _PACKET_REQUEST_REFRESH_ID;

    FIELDS(nID)
};

constexpr int32_t _PACKET_RESPONSE_REFRESH_ID = 6;
// The request is 4 bytes but this reply is 8 + 205039 + 8 = 205055, so each refresh is costly.
struct _PACKET_RESPONSE_REFRESH
{
    int32_t nID = _PACKET_RESPONSE_REFRESH_ID;
    int32_t nReturnCode = 0;
    _USER_DATA UserData;
    _DATETIME ServerTime;

    FIELDS(nID, nReturnCode, UserData, ServerTime)
};

// ---- Between servers -------------------------------------------------------------------------------------

constexpr int32_t _PACKET_SEND_MAIL_ID = 201; // unused
struct _PACKET_SEND_MAIL
{
    int32_t nID = _PACKET_SEND_MAIL_ID;
    uint32_t dwPlayerID = 0;
    int32_t nMailType = 0;
    int32_t nItemID = 0;
    int32_t nCount = 0;
    int32_t nTitleID = 0;
    FixedText<256> szTitle;
    FixedUserText<129> szNickName;
    int32_t nSenderID = 0;
    int32_t nDuration = 0;
    int32_t nOptionID = 0;

    FIELDS(nID, dwPlayerID, nMailType, nItemID, nCount, nTitleID, szTitle, szNickName, nSenderID, nDuration, nOptionID)
};

constexpr int32_t _PACKET_SEND_GIFT_ID = 202; // unused
struct _PACKET_SEND_GIFT
{
    int32_t nID = _PACKET_SEND_GIFT_ID;
    uint32_t dwPlayerID = 0;
    uint32_t dwFriendID = 0;

    FIELDS(nID, dwPlayerID, dwFriendID)
};

constexpr int32_t _PACKET_SAVE_PLAYER_ID = 203; // unused
// nType stands behind the user record, so a reader has to get past 205039 bytes before it knows
// the type.
struct _PACKET_SAVE_PLAYER
{
    int32_t nID = _PACKET_SAVE_PLAYER_ID;
    uint32_t dwPlayerID = 0;
    _USER_DATA UserData;
    int32_t nType = 0;

    FIELDS(nID, dwPlayerID, UserData, nType)
};

constexpr int32_t _PACKET_SAVE_LEADERBOARD_ID = 204; // unused
struct _PACKET_SAVE_LEADERBOARD
{
    int32_t nID = _PACKET_SAVE_LEADERBOARD_ID;
    uint32_t dwPlayerID = 0;
    _USER_DATA UserData;

    FIELDS(nID, dwPlayerID, UserData)
};

constexpr int32_t _PACKET_KICKOUT_ID = 205; // unused
struct _PACKET_KICKOUT
{
    int32_t nID = _PACKET_KICKOUT_ID;
    uint32_t dwPlayerID = 0;

    FIELDS(nID, dwPlayerID)
};

constexpr int32_t _PACKET_HEARTBEAT_ID = 206; // unused
// A separate packet from the heartbeat pair 3 and 4: it names a server and a count and carries no
// time.
struct _PACKET_HEARTBEAT
{
    int32_t nID = _PACKET_HEARTBEAT_ID;
    int32_t nServerID = 0;
    int32_t nCount = 0;

    FIELDS(nID, nServerID, nCount)
};

constexpr int32_t _PACKET_SKULLINDUN_ID = 207; // unused
struct _PACKET_SKULLINDUN
{
    int32_t nID = _PACKET_SKULLINDUN_ID;
    uint32_t dwPlayerID = 0;
    int32_t nZoneID = 0;
    int32_t nDamage = 0;

    FIELDS(nID, dwPlayerID, nZoneID, nDamage)
};

constexpr int32_t _PACKET_SKULLINDUN_WEEKLY_ID = 208; // unused
struct _PACKET_SKULLINDUN_WEEKLY
{
    int32_t nID = _PACKET_SKULLINDUN_WEEKLY_ID;
    int32_t nZoneID = 0;

    FIELDS(nID, nZoneID)
};

constexpr int32_t _PACKET_MUNPA_STORAGE_LOG_ID = 209; // unused
// The 25-byte name puts eType at offset 12 + 25 = 37, which is not a multiple of four. Fields
// therefore have to be read one after another, not through an aligned layout.
struct _PACKET_MUNPA_STORAGE_LOG
{
    int32_t nID = _PACKET_MUNPA_STORAGE_LOG_ID;
    uint32_t dwMunpaID = 0;
    int32_t nPlayerID = 0;
    FixedUserText<25> szName;
    eMUNPA_STORAGE_LOG eType{};
    eMUNPA_STORAGE_GET_STRING eStringID{};
    int32_t nItemID = 0;
    int32_t nCount = 0;

    FIELDS(nID, dwMunpaID, nPlayerID, szName, eType, eStringID, nItemID, nCount)
};

constexpr int32_t _PACKET_MUNPA_LOG_ID = 210; // unused
struct _PACKET_MUNPA_LOG
{
    int32_t nID = _PACKET_MUNPA_LOG_ID;
    int32_t nMunpaID = 0;
    uint32_t dwPlayerID = 0;
    int32_t nType = 0;
    int32_t nTime = 0;
    FixedUserText<25> szNickName;
    // Five texts of 257 bytes are present even when empty: 20 + 25 + 5 * 257 = 1330 bytes in all.
    std::array<FixedText<257>, 5> vecParam;

    FIELDS(nID, nMunpaID, dwPlayerID, nType, nTime, szNickName, vecParam)
};

// ---- Notices ---------------------------------------------------------------------------------------------

constexpr int32_t _PACKET_BROADCAST_CLOSE_ID = 90003;
struct _PACKET_BROADCAST_CLOSE
{
    int32_t nID = _PACKET_BROADCAST_CLOSE_ID;
    int32_t nErrorCode = 0; // reason for closing the connection

    FIELDS(nID, nErrorCode)
};

constexpr int32_t _PACKET_BROADCAST_NOTICE_ID = 90004;
// Holds two forms of notice: a numbered text with parameters, or free text in szMessage.
struct _PACKET_BROADCAST_NOTICE
{
    int32_t nID = _PACKET_BROADCAST_NOTICE_ID;
    int32_t nMessageID = 0; // number of the text; szParam contains its parameters
    // All ten parameters take their full 1024 bytes, so even a short notice is 8 + 10240 + 512 =
    // 10760 bytes.
    std::array<FixedText<1024>, 10> szParam;
    FixedText<512> szMessage; // free text from an operator

    FIELDS(nID, nMessageID, szParam, szMessage)
};

constexpr int32_t _PACKET_BROADCAST_ERRORCODE_ID = 90005;
// Same fields as _PACKET_BROADCAST_CLOSE, but the ID does not announce a close, so the two must
// not be handled alike.
struct _PACKET_BROADCAST_ERRORCODE
{
    int32_t nID = _PACKET_BROADCAST_ERRORCODE_ID;
    int32_t nErrorCode = 0;

    FIELDS(nID, nErrorCode)
};

constexpr int32_t _PACKET_NPC_DEBUG_POS_ID = 90006;
// The position takes 12 bytes, which with the two numbers makes the 20 listed in systemPackets.
struct _PACKET_NPC_DEBUG_POS
{
    int32_t nID = _PACKET_NPC_DEBUG_POS_ID;
    int32_t nSequenceID = 0;
    _VECTOR3 vPos;

    FIELDS(nID, nSequenceID, vPos)
};

/*
 * Defines what a player sends to chat, whisper, use a speaker, block names and collect mail, and
 * what comes back. Texts travel in fixed-length fields, 1025 bytes for a message and 25 for a
 * name, so a packet's size does not depend on the text. Apart from player chat, each request has a
 * reply with the next ID and with nReturnCode after nID. Mail has a single form and a batch form
 * of 100, whose replies share the same run of amounts.
 */
#pragma once

// Chat and mail.

#include "engine/Fields.h"
#include "engine/text/UserText.h"
#include "net/protocol/Enums.h"
#include "net/protocol/records/Items.h"
#include "net/protocol/records/User.h"

#include <array>
#include <cstdint>

// ---- Chat ------------------------------------------------------------------------------------------------

constexpr int32_t _PACKET_REQUEST_PLAYER_CHAT_ID = 29001; // without a reply
struct _PACKET_REQUEST_PLAYER_CHAT
{
    int32_t nID = _PACKET_REQUEST_PLAYER_CHAT_ID;
    // The empty braces set the enum to 0; without them it would be indeterminate in a packet
    // declared without an initialiser.
    eCHATTYPE eChatType{};
    FixedUserText<1025> szMessage;

    FIELDS(nID, eChatType, szMessage)
};

constexpr int32_t _PACKET_REQUEST_PLAYER_WHISPER_ID = 29002;
struct _PACKET_REQUEST_PLAYER_WHISPER
{
    int32_t nID = _PACKET_REQUEST_PLAYER_WHISPER_ID;
    FixedUserText<25> szRecvPlayer;
    FixedUserText<1025> szMessage;

    FIELDS(nID, szRecvPlayer, szMessage)
};

constexpr int32_t _PACKET_RESPONSE_PLAYER_WHISPER_ID = 29003;
struct _PACKET_RESPONSE_PLAYER_WHISPER
{
    int32_t nID = _PACKET_RESPONSE_PLAYER_WHISPER_ID;
    int32_t nReturnCode = 0;
    // Has the same name and length as the request's field, so a reply can be matched to its
    // whisper by recipient.
    FixedUserText<25> szRecvPlayer;

    FIELDS(nID, nReturnCode, szRecvPlayer)
};

constexpr int32_t _PACKET_REQUEST_USE_SPEAKER_ID = 29004;
struct _PACKET_REQUEST_USE_SPEAKER
{
    int32_t nID = _PACKET_REQUEST_USE_SPEAKER_ID;
    int32_t nItemSerial = 0;
    int32_t nCount = 0;
    FixedUserText<1025> szMessage;

    FIELDS(nID, nItemSerial, nCount, szMessage)
};

constexpr int32_t _PACKET_RESPONSE_USE_SPEAKER_ID = 29005;
struct _PACKET_RESPONSE_USE_SPEAKER
{
    int32_t nID = _PACKET_RESPONSE_USE_SPEAKER_ID;
    int32_t nReturnCode = 0;
    _ITEM_DATA ItemData;

    FIELDS(nID, nReturnCode, ItemData)
};

constexpr int32_t _PACKET_REQUEST_CHAT_BLOCK_ID = 29006;
struct _PACKET_REQUEST_CHAT_BLOCK
{
    int32_t nID = _PACKET_REQUEST_CHAT_BLOCK_ID;
    eCHATBLOCK eChatBlock{};
    FixedUserText<25> szNickName;

    FIELDS(nID, eChatBlock, szNickName)
};

constexpr int32_t _PACKET_RESPONSE_CHAT_BLOCK_ID = 29007;
struct _PACKET_RESPONSE_CHAT_BLOCK
{
    int32_t nID = _PACKET_RESPONSE_CHAT_BLOCK_ID;
    int32_t nReturnCode = 0;
    // Room for 30 entries of 25 bytes: 8 + 30 * 25 gives the 758 bytes in the packet table,
    // however many are in use.
    std::array<_CHAT_BLOCK, 30> ChatBlock;

    FIELDS(nID, nReturnCode, ChatBlock)
};

// ---- Mail ------------------------------------------------------------------------------------------------

constexpr int32_t _PACKET_REQUEST_RECV_MAIL_ID = 29101;
struct _PACKET_REQUEST_RECV_MAIL
{
    int32_t nID = _PACKET_REQUEST_RECV_MAIL_ID;
    uint32_t dwMailID = 0;

    FIELDS(nID, dwMailID)
};

constexpr int32_t _PACKET_RESPONSE_RECV_MAIL_ID = 29102;
struct _PACKET_RESPONSE_RECV_MAIL
{
    int32_t nID = _PACKET_RESPONSE_RECV_MAIL_ID;
    int32_t nReturnCode = 0;
    uint32_t dwMailID = 0;
    // Starts at packed offset 12, where an int64_t aligned to eight bytes would first need four
    // bytes of padding. The 192 bytes in the packet table leave no room for them, so the struct
    // cannot go on the wire as a raw memory copy.
    int64_t nExp = 0;
    int32_t nGold = 0;
    int32_t nRuby = 0;
    int32_t nCash = 0;
    int32_t nSocialPoint = 0;
    int32_t nSkillPoint = 0;
    int32_t nSeasonPassPoint = 0;
    _ITEM_DATA ItemData;

    FIELDS(nID, nReturnCode, dwMailID, nExp, nGold, nRuby, nCash, nSocialPoint, nSkillPoint, nSeasonPassPoint, ItemData)
};

constexpr int32_t _PACKET_REQUEST_RECV_MAILS_ID = 29103;
struct _PACKET_REQUEST_RECV_MAILS
{
    int32_t nID = _PACKET_REQUEST_RECV_MAILS_ID;
    // Always 100 IDs with no count beside them; the braces zero the places that are not filled.
    std::array<uint32_t, 100> dwMailID{};

    FIELDS(nID, dwMailID)
};

constexpr int32_t _PACKET_RESPONSE_RECV_MAILS_ID = 29104;
struct _PACKET_RESPONSE_RECV_MAILS
{
    int32_t nID = _PACKET_RESPONSE_RECV_MAILS_ID;
    int32_t nReturnCode = 0;
    std::array<uint32_t, 100> dwMailID{};
    int64_t nExp = 0;
    int32_t nGold = 0;
    int32_t nRuby = 0;
    int32_t nCash = 0;
    int32_t nSocialPoint = 0;
    int32_t nSkillPoint = 0;
    int32_t nSeasonPassPoint = 0;
    // 100 records of 148 bytes make 14800 of the 15240 bytes; the other 440 are the ID, the return
    // code, the mail IDs and the amounts.
    std::array<_ITEM_DATA, 100> ItemData;

    FIELDS(nID, nReturnCode, dwMailID, nExp, nGold, nRuby, nCash, nSocialPoint, nSkillPoint, nSeasonPassPoint, ItemData)
};

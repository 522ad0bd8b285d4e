/*
 * Carries the monster, equipment and cloth book exchanges, the star sign exchanges and one VIP
 * dungeon registration. A reply's ID is its request's plus one, but 14005 and 14016 have no
 * request of their own and shift the pairs, so an odd or even ID says nothing about direction.
 * Several replies return whole fixed-length tables, which makes the element counts part of the
 * message layout that both ends must agree on.
 */
#pragma once

// The collection books, and the constellations.

#include "engine/Fields.h"
#include "net/protocol/records/Items.h"
#include "net/protocol/records/User.h"

#include <array>
#include <cstdint>

constexpr int32_t _PACKET_REQUEST_MONSTER_BOOK_REGIST_ID = 14001;
struct _PACKET_REQUEST_MONSTER_BOOK_REGIST
{
    int32_t nID = _PACKET_REQUEST_MONSTER_BOOK_REGIST_ID;
    int32_t nMonsterBookID = 0;

    FIELDS(nID, nMonsterBookID)
};

constexpr int32_t _PACKET_RESPONSE_MONSTER_BOOK_REGIST_ID = 14002;
struct _PACKET_RESPONSE_MONSTER_BOOK_REGIST
{
    int32_t nID = _PACKET_RESPONSE_MONSTER_BOOK_REGIST_ID;
    int32_t nReturnCode = 0;
    int32_t nMonsterBookID = 0;
    // All 50 books, the same array that 14004 sends, so one refresh of the full set can serve both
    // replies. The two lengths have to change together.
    std::array<_MONSTER_BOOK, 50> MonsterBook;

    FIELDS(nID, nReturnCode, nMonsterBookID, MonsterBook)
};

constexpr int32_t _PACKET_REQUEST_MONSTER_BOOK_OPEN_ID = 14003;
struct _PACKET_REQUEST_MONSTER_BOOK_OPEN
{
    int32_t nID = _PACKET_REQUEST_MONSTER_BOOK_OPEN_ID;

    FIELDS(nID)
};

constexpr int32_t _PACKET_RESPONSE_MONSTER_BOOK_OPEN_ID = 14004;
// Has no nReturnCode, like 14009 and 14015: the data starts directly after nID. Code that reads a
// return code at offset 4 of every reply would take array bytes for one.
struct _PACKET_RESPONSE_MONSTER_BOOK_OPEN
{
    int32_t nID = _PACKET_RESPONSE_MONSTER_BOOK_OPEN_ID;
    std::array<_MONSTER_BOOK, 50> MonsterBook;

    FIELDS(nID, MonsterBook)
};

constexpr int32_t _PACKET_RESPONSE_MONSTER_BOOK_INFO_ID = 14005; // sent as a notification
// Despite RESPONSE in the name, no request is paired with it: 14004 closes the pair before it and
// 14006 opens the next. It carries one _MONSTER_BOOK_DATA along with its indices, not the array of
// 50 books.
struct _PACKET_RESPONSE_MONSTER_BOOK_INFO
{
    int32_t nID = _PACKET_RESPONSE_MONSTER_BOOK_INFO_ID;
    int32_t nBookIndex = 0;
    int32_t nBookDataIndex = 0;
    int32_t nAreaCategory = 0;
    _MONSTER_BOOK_DATA BookData;
    bool bRegistPossible = false;

    FIELDS(nID, nBookIndex, nBookDataIndex, nAreaCategory, BookData, bRegistPossible)
};

constexpr int32_t _PACKET_REQUEST_STAR_LEVEL_UP_ID = 14006;
struct _PACKET_REQUEST_STAR_LEVEL_UP
{
    int32_t nID = _PACKET_REQUEST_STAR_LEVEL_UP_ID;
    int32_t nStarID = 0;

    FIELDS(nID, nStarID)
};

constexpr int32_t _PACKET_RESPONSE_STAR_LEVEL_UP_ID = 14007;
struct _PACKET_RESPONSE_STAR_LEVEL_UP
{
    int32_t nID = _PACKET_RESPONSE_STAR_LEVEL_UP_ID;
    int32_t nReturnCode = 0;
    int32_t nStarID = 0;
    // Five records are part of the layout even when fewer items are involved. At 148 bytes each
    // they take 740 bytes.
    std::array<_ITEM_DATA, 5> UseItemData;
    // The full set of 24, with the same length as the array in 14009.
    std::array<_STAR_SIGN, 24> StarSign;

    FIELDS(nID, nReturnCode, nStarID, UseItemData, StarSign)
};

constexpr int32_t _PACKET_REQUEST_STAR_OPEN_ID = 14008;
struct _PACKET_REQUEST_STAR_OPEN
{
    int32_t nID = _PACKET_REQUEST_STAR_OPEN_ID;

    FIELDS(nID)
};

constexpr int32_t _PACKET_RESPONSE_STAR_OPEN_ID = 14009;
struct _PACKET_RESPONSE_STAR_OPEN
{
    int32_t nID = _PACKET_RESPONSE_STAR_OPEN_ID;
    std::array<_STAR_SIGN, 24> StarSign;

    FIELDS(nID, StarSign)
};

constexpr int32_t _PACKET_REQUEST_MONSTER_BOOK_REWARD_ID = 14010;
struct _PACKET_REQUEST_MONSTER_BOOK_REWARD
{
    int32_t nID = _PACKET_REQUEST_MONSTER_BOOK_REWARD_ID;
    // Both this and nRewardIndex default to 0, so a field left unset looks the same as a real 0.
    int32_t nAreaCategory = 0;
    int32_t nRewardIndex = 0;

    FIELDS(nID, nAreaCategory, nRewardIndex)
};

constexpr int32_t _PACKET_RESPONSE_MONSTER_BOOK_REWARD_ID = 14011;
struct _PACKET_RESPONSE_MONSTER_BOOK_REWARD
{
    int32_t nID = _PACKET_RESPONSE_MONSTER_BOOK_REWARD_ID;
    int32_t nReturnCode = 0;
    // One book comes back here, not all 50, so a receiver that keeps the full set has to merge it
    // into its own copy.
    _MONSTER_BOOK MonsterBookInfo;
    _REWARD_DATA RewardData;

    FIELDS(nID, nReturnCode, MonsterBookInfo, RewardData)
};

constexpr int32_t _PACKET_REQUEST_EQUIP_BOOK_REWARD_ID = 14012;
struct _PACKET_REQUEST_EQUIP_BOOK_REWARD
{
    int32_t nID = _PACKET_REQUEST_EQUIP_BOOK_REWARD_ID;
    int32_t nEquipBookID = 0;

    FIELDS(nID, nEquipBookID)
};

constexpr int32_t _PACKET_RESPONSE_EQUIP_BOOK_REWARD_ID = 14013;
struct _PACKET_RESPONSE_EQUIP_BOOK_REWARD
{
    int32_t nID = _PACKET_RESPONSE_EQUIP_BOOK_REWARD_ID;
    int32_t nReturnCode = 0;
    _EQUIP_BOOK EquipBookInfo;
    _REWARD_DATA RewardData;

    FIELDS(nID, nReturnCode, EquipBookInfo, RewardData)
};

constexpr int32_t _PACKET_REQUEST_EQUIP_BOOK_INFO_ID = 14014;
struct _PACKET_REQUEST_EQUIP_BOOK_INFO
{
    int32_t nID = _PACKET_REQUEST_EQUIP_BOOK_INFO_ID;

    FIELDS(nID)
};

constexpr int32_t _PACKET_RESPONSE_EQUIP_BOOK_INFO_ID = 14015;
struct _PACKET_RESPONSE_EQUIP_BOOK_INFO
{
    int32_t nID = _PACKET_RESPONSE_EQUIP_BOOK_INFO_ID;
    std::array<_EQUIP_BOOK, 200> EquipBook;

    FIELDS(nID, EquipBook)
};

constexpr int32_t _PACKET_SEND_EQUIP_BOOK_INFO_ID = 14016;
// Sends the same 200 entries as reply 14015 with a flag added, and answers no request.
struct _PACKET_SEND_EQUIP_BOOK_INFO
{
    int32_t nID = _PACKET_SEND_EQUIP_BOOK_INFO_ID;
    std::array<_EQUIP_BOOK, 200> EquipBook;
    bool bRewardPossible = false;

    FIELDS(nID, EquipBook, bRewardPossible)
};

constexpr int32_t _PACKET_REQUEST_REGIST_VIP_DUNGEON_ID = 14017;
struct _PACKET_REQUEST_REGIST_VIP_DUNGEON
{
    int32_t nID = _PACKET_REQUEST_REGIST_VIP_DUNGEON_ID;
    // An index, whereas registration through 14001 takes an nMonsterBookID; do not assume that one
    // can stand in for the other.
    int32_t nMonsterBookIndex = 0;

    FIELDS(nID, nMonsterBookIndex)
};

constexpr int32_t _PACKET_RESPONSE_REGIST_VIP_DUNGEON_ID = 14018;
struct _PACKET_RESPONSE_REGIST_VIP_DUNGEON
{
    int32_t nID = _PACKET_RESPONSE_REGIST_VIP_DUNGEON_ID;
    int32_t nReturnCode = 0;

    FIELDS(nID, nReturnCode)
};

constexpr int32_t _PACKET_REQUEST_CLOTH_BOOK_REGIST_ID = 14019;
struct _PACKET_REQUEST_CLOTH_BOOK_REGIST
{
    int32_t nID = _PACKET_REQUEST_CLOTH_BOOK_REGIST_ID;
    int32_t nSerial = 0;

    FIELDS(nID, nSerial)
};

constexpr int32_t _PACKET_RESPONSE_CLOTH_BOOK_REGIST_ID = 14020;
struct _PACKET_RESPONSE_CLOTH_BOOK_REGIST
{
    int32_t nID = _PACKET_RESPONSE_CLOTH_BOOK_REGIST_ID;
    int32_t nReturnCode = 0;
    int32_t nSerial = 0;
    _ITEM_DATA ItemData;
    // The whole table of 1000 entries is part of the reply to a single registration, so this
    // message is far larger than its request of two numbers.
    std::array<_CLOTH_BOOK, 1000> ClothBook;

    FIELDS(nID, nReturnCode, nSerial, ItemData, ClothBook)
};

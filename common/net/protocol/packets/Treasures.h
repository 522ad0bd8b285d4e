/*
 * Defines the packets for raising, enchanting, evolving and switching treasures, and for handling
 * the stones set in them. A request names the treasure by nGiboID and the items to use by their
 * serials; the reply returns the treasure and the affected items as full records. Request IDs are
 * odd and the reply takes the next number. The place of nReturnCode varies: it mostly follows nID,
 * the two slot replies have it at the end, and the info and open replies have none.
 */
#pragma once

// Treasures, which the protocol calls gibo.

#include "engine/Fields.h"
#include "engine/Slots.h"
#include "net/protocol/records/Items.h"
#include "net/protocol/records/User.h"

#include <array>
#include <cstdint>

constexpr int32_t _PACKET_REQUEST_GIBO_LEVEL_UP_ID = 14021;
struct _PACKET_REQUEST_GIBO_LEVEL_UP
{
    int32_t nID = _PACKET_REQUEST_GIBO_LEVEL_UP_ID;
    int32_t nGiboID = 0;
    // Up to 100 serials without a count. The braces zero the array, so places that are not filled
    // are sent as 0.
    std::array<int32_t, 100> nNeedItemSerial{};

    FIELDS(nID, nGiboID, nNeedItemSerial)
};

constexpr int32_t _PACKET_RESPONSE_GIBO_LEVEL_UP_ID = 14022;
struct _PACKET_RESPONSE_GIBO_LEVEL_UP
{
    int32_t nID = _PACKET_RESPONSE_GIBO_LEVEL_UP_ID;
    int32_t nReturnCode = 0;
    _GIBO_DATA GiboData;
    // As many places as the request has serials. At 148 bytes an item this array alone takes 14800
    // bytes.
    std::array<_ITEM_DATA, 100> NeedItemData;

    FIELDS(nID, nReturnCode, GiboData, NeedItemData)
};

constexpr int32_t _PACKET_REQUEST_GIBO_ENCHNAT_ID = 14023;
// Takes one item of each sort, unlike the level-up request with its array. A serial that is not
// set stays 0.
struct _PACKET_REQUEST_GIBO_ENCHNAT
{
    int32_t nID = _PACKET_REQUEST_GIBO_ENCHNAT_ID;
    int32_t nGiboID = 0;
    int32_t nNeedItemSerial = 0;
    int32_t nDefenseItemSerial = 0;
    int32_t nLuckyItemSerial = 0;

    FIELDS(nID, nGiboID, nNeedItemSerial, nDefenseItemSerial, nLuckyItemSerial)
};

constexpr int32_t _PACKET_RESPONSE_GIBO_ENCHNAT_ID = 14024;
// The three item records keep the order of the serials in the request: needed, defense, lucky.
struct _PACKET_RESPONSE_GIBO_ENCHNAT
{
    int32_t nID = _PACKET_RESPONSE_GIBO_ENCHNAT_ID;
    int32_t nReturnCode = 0;
    _GIBO_DATA GiboData;
    _ITEM_DATA NeedItemData;
    _ITEM_DATA DefenseItemData;
    _ITEM_DATA LuckyItemData;

    FIELDS(nID, nReturnCode, GiboData, NeedItemData, DefenseItemData, LuckyItemData)
};

constexpr int32_t _PACKET_REQUEST_GIBO_STONE_SLOT_IN_ID = 14025;
// The stone is named by its item serial here, because it is not yet in a slot of the treasure.
struct _PACKET_REQUEST_GIBO_STONE_SLOT_IN
{
    int32_t nID = _PACKET_REQUEST_GIBO_STONE_SLOT_IN_ID;
    int32_t nGiboID = 0;
    int32_t nStoneSerial = 0;
    int32_t nSlot = 0;

    FIELDS(nID, nGiboID, nStoneSerial, nSlot)
};

constexpr int32_t _PACKET_RESPONSE_GIBO_STONE_SLOT_IN_ID = 14026;
// nReturnCode is the last field, behind both records. Code that expects it right after nID would
// read the start of GiboData instead.
struct _PACKET_RESPONSE_GIBO_STONE_SLOT_IN
{
    int32_t nID = _PACKET_RESPONSE_GIBO_STONE_SLOT_IN_ID;
    _GIBO_DATA GiboData;
    _ITEM_DATA StoneData;
    int32_t nReturnCode = 0;

    FIELDS(nID, GiboData, StoneData, nReturnCode)
};

constexpr int32_t _PACKET_REQUEST_GIBO_STONE_SLOT_OUT_ID = 14027;
// The slot comes before the treasure ID, the reverse of the stone level-up request. Both are
// int32_t, so swapping them would go unnoticed by the compiler.
struct _PACKET_REQUEST_GIBO_STONE_SLOT_OUT
{
    int32_t nID = _PACKET_REQUEST_GIBO_STONE_SLOT_OUT_ID;
    int32_t nStoneSlot = 0;
    int32_t nGiboID = 0;

    FIELDS(nID, nStoneSlot, nGiboID)
};

constexpr int32_t _PACKET_RESPONSE_GIBO_STONE_SLOT_OUT_ID = 14028;
// As in the reply for putting a stone in, the result code comes last. StoneData gives the stone as
// an item record again.
struct _PACKET_RESPONSE_GIBO_STONE_SLOT_OUT
{
    int32_t nID = _PACKET_RESPONSE_GIBO_STONE_SLOT_OUT_ID;
    _GIBO_DATA GiboData;
    _ITEM_DATA StoneData;
    int32_t nReturnCode = 0;

    FIELDS(nID, GiboData, StoneData, nReturnCode)
};

constexpr int32_t _PACKET_REQUEST_GIBO_STONE_LEVEL_UP_ID = 14029;
// A stone already set is found by treasure and slot instead of by a serial; the serials in the
// array are for the items to use.
struct _PACKET_REQUEST_GIBO_STONE_LEVEL_UP
{
    int32_t nID = _PACKET_REQUEST_GIBO_STONE_LEVEL_UP_ID;
    int32_t nGiboID = 0;
    int32_t nStoneSlot = 0;
    std::array<int32_t, 100> nNeedItemSerial{};

    FIELDS(nID, nGiboID, nStoneSlot, nNeedItemSerial)
};

constexpr int32_t _PACKET_RESPONSE_GIBO_STONE_LEVEL_UP_ID = 14030;
// There is no record for the stone itself, only the treasure and the items, the same fields as in
// the treasure level-up reply.
struct _PACKET_RESPONSE_GIBO_STONE_LEVEL_UP
{
    int32_t nID = _PACKET_RESPONSE_GIBO_STONE_LEVEL_UP_ID;
    int32_t nReturnCode = 0;
    _GIBO_DATA GiboData;
    std::array<_ITEM_DATA, 100> NeedItemData;

    FIELDS(nID, nReturnCode, GiboData, NeedItemData)
};

constexpr int32_t _PACKET_REQUEST_GIBO_STONE_EVOLUTION_ID = 14031; // unused
struct _PACKET_REQUEST_GIBO_STONE_EVOLUTION
{
    int32_t nID = _PACKET_REQUEST_GIBO_STONE_EVOLUTION_ID;
    int32_t nItemSerial = 0;

    FIELDS(nID, nItemSerial)
};

constexpr int32_t _PACKET_RESPONSE_GIBO_STONE_EVOLUTION_ID = 14032; // unused
struct _PACKET_RESPONSE_GIBO_STONE_EVOLUTION
{
    int32_t nID = _PACKET_RESPONSE_GIBO_STONE_EVOLUTION_ID;
    int32_t nReturnCode = 0;
    _GIBO_DATA GiboData;
    _ITEM_DATA EvolutionItemData;

    FIELDS(nID, nReturnCode, GiboData, EvolutionItemData)
};

constexpr int32_t _PACKET_REQUEST_GIBO_EVOLUTION_ID = 14033;
struct _PACKET_REQUEST_GIBO_EVOLUTION
{
    int32_t nID = _PACKET_REQUEST_GIBO_EVOLUTION_ID;
    int32_t nGiboID = 0;
    // Five places here against 100 for a level-up, so code that fills both requests must not share
    // one fixed length.
    std::array<int32_t, 5> nNeedItemSerial{};

    FIELDS(nID, nGiboID, nNeedItemSerial)
};

constexpr int32_t _PACKET_RESPONSE_GIBO_EVOLUTION_ID = 14034;
struct _PACKET_RESPONSE_GIBO_EVOLUTION
{
    int32_t nID = _PACKET_RESPONSE_GIBO_EVOLUTION_ID;
    int32_t nReturnCode = 0;
    _GIBO_DATA GiboData;
    std::array<_ITEM_DATA, 5> NeedItemData;

    FIELDS(nID, nReturnCode, GiboData, NeedItemData)
};

constexpr int32_t _PACKET_REQUEST_GIBO_INFO_ID = 14035;
struct _PACKET_REQUEST_GIBO_INFO
{
    int32_t nID = _PACKET_REQUEST_GIBO_INFO_ID;

    FIELDS(nID)
};

constexpr int32_t _PACKET_RESPONSE_GIBO_INFO_ID = 14036;
// Has no nReturnCode, so the reply cannot report a failure by a code; the eight treasure slots
// follow nID directly.
struct _PACKET_RESPONSE_GIBO_INFO
{
    int32_t nID = _PACKET_RESPONSE_GIBO_INFO_ID;
    Slots<_GIBO_DATA, 8> GiboData;

    FIELDS(nID, GiboData)
};

constexpr int32_t _PACKET_REQUEST_GIBO_ENABLE_ID = 14037;
struct _PACKET_REQUEST_GIBO_ENABLE
{
    int32_t nID = _PACKET_REQUEST_GIBO_ENABLE_ID;
    int32_t nGiboID = 0;

    FIELDS(nID, nGiboID)
};

constexpr int32_t _PACKET_RESPONSE_GIBO_ENABLE_ID = 14038;
// Sends all eight treasure slots although the request names one treasure, so the receiver can
// replace its whole set.
struct _PACKET_RESPONSE_GIBO_ENABLE
{
    int32_t nID = _PACKET_RESPONSE_GIBO_ENABLE_ID;
    int32_t nReturnCode = 0;
    Slots<_GIBO_DATA, 8> GiboData;

    FIELDS(nID, nReturnCode, GiboData)
};

constexpr int32_t _PACKET_REQUEST_GIBO_DISABLE_ID = 14039;
struct _PACKET_REQUEST_GIBO_DISABLE
{
    int32_t nID = _PACKET_REQUEST_GIBO_DISABLE_ID;
    int32_t nGiboID = 0;

    FIELDS(nID, nGiboID)
};

constexpr int32_t _PACKET_RESPONSE_GIBO_DISABLE_ID = 14040;
// Same layout as the enable reply: the full set of slots, not only the treasure that was switched
// off.
struct _PACKET_RESPONSE_GIBO_DISABLE
{
    int32_t nID = _PACKET_RESPONSE_GIBO_DISABLE_ID;
    int32_t nReturnCode = 0;
    Slots<_GIBO_DATA, 8> GiboData;

    FIELDS(nID, nReturnCode, GiboData)
};

constexpr int32_t _PACKET_REQUEST_GIBO_OPEN_ID = 14041;
struct _PACKET_REQUEST_GIBO_OPEN
{
    int32_t nID = _PACKET_REQUEST_GIBO_OPEN_ID;

    FIELDS(nID)
};

constexpr int32_t _PACKET_RESPONSE_GIBO_OPEN_ID = 14042;
// Like the info reply it holds just the ID and the eight slots, without a result code.
struct _PACKET_RESPONSE_GIBO_OPEN
{
    int32_t nID = _PACKET_RESPONSE_GIBO_OPEN_ID;
    Slots<_GIBO_DATA, 8> GiboData;

    FIELDS(nID, GiboData)
};

constexpr int32_t _PACKET_REQUEST_GIBO_EXP_STONE_ACTIVE_CHANGE_ID = 14043;
// The stone is named by its serial and no treasure is given. nActive carries the wanted state, so
// repeating the request asks for the same state again instead of toggling it.
struct _PACKET_REQUEST_GIBO_EXP_STONE_ACTIVE_CHANGE
{
    int32_t nID = _PACKET_REQUEST_GIBO_EXP_STONE_ACTIVE_CHANGE_ID;
    int32_t nSerial = 0;
    int32_t nActive = 0;

    FIELDS(nID, nSerial, nActive)
};

constexpr int32_t _PACKET_RESPONSE_GIBO_EXP_STONE_ACTIVE_CHANGE_ID = 14044;
struct _PACKET_RESPONSE_GIBO_EXP_STONE_ACTIVE_CHANGE
{
    int32_t nID = _PACKET_RESPONSE_GIBO_EXP_STONE_ACTIVE_CHANGE_ID;
    int32_t nReturnCode = 0;
    _ITEM_DATA ItemData;

    FIELDS(nID, nReturnCode, ItemData)
};

constexpr int32_t _PACKET_REQUEST_GIBO_EXP_STONE_ACTIVE_INFO_ID = 14045;
// Carries no serial, so the choice of the item in the reply is left to the receiver of the
// request.
struct _PACKET_REQUEST_GIBO_EXP_STONE_ACTIVE_INFO
{
    int32_t nID = _PACKET_REQUEST_GIBO_EXP_STONE_ACTIVE_INFO_ID;

    FIELDS(nID)
};

constexpr int32_t _PACKET_RESPONSE_GIBO_EXP_STONE_ACTIVE_INFO_ID = 14046;
// Has room for one item record only, with the same fields as the reply to an active change, so
// both can be applied in the same way.
struct _PACKET_RESPONSE_GIBO_EXP_STONE_ACTIVE_INFO
{
    int32_t nID = _PACKET_RESPONSE_GIBO_EXP_STONE_ACTIVE_INFO_ID;
    int32_t nReturnCode = 0;
    _ITEM_DATA ItemData;

    FIELDS(nID, nReturnCode, ItemData)
};

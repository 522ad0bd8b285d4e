/*
 * Defines plain message structs that pair each request with a reply numbered one higher, plus two
 * one-way messages. Each struct starts with nID, preset to its own constant, so a
 * default-constructed packet already identifies itself. The rest is payload: requests mostly carry
 * ids and choices, while replies mostly carry a return code followed by the resulting state.
 * FIELDS then names every member in declaration order, so the member list and the FIELDS list have
 * to be changed together. The structs hold no logic.
 */
#pragma once

// The guild's storage, manor (agit) and dungeon.

#include "engine/Fields.h"
#include "net/protocol/Enums.h"
#include "net/protocol/records/Groups.h"
#include "net/protocol/records/Items.h"
#include "net/protocol/records/User.h"

#include <array>
#include <cstdint>

// The ids run without gaps from 29107 to 29138, and a reply is its request plus one, as 29107 is
// answered by 29108. Inserting a message in the middle would renumber later ones and break
// agreement with a peer built from the old values.
constexpr int32_t _PACKET_REQUEST_MUNPA_STORAGE_INFO_ID = 29107;
struct _PACKET_REQUEST_MUNPA_STORAGE_INFO
{
    int32_t nID = _PACKET_REQUEST_MUNPA_STORAGE_INFO_ID;

    // Only the id is sent, so nothing in the message tells the receiver which guild is meant; that
    // has to come from its own context.
    FIELDS(nID)
};

constexpr int32_t _PACKET_RESPONSE_MUNPA_STORAGE_INFO_ID = 29108;
// Unlike the other replies here, this one has no nReturnCode, so a reader cannot tell a refusal
// from the message by checking a code.
struct _PACKET_RESPONSE_MUNPA_STORAGE_INFO
{
    int32_t nID = _PACKET_RESPONSE_MUNPA_STORAGE_INFO_ID;
    _MUNPA_STORAGE MunpaStorage;

    FIELDS(nID, MunpaStorage)
};

constexpr int32_t _PACKET_REQUEST_MUNPA_AGIT_CREATE_ID = 29109;
struct _PACKET_REQUEST_MUNPA_AGIT_CREATE
{
    int32_t nID = _PACKET_REQUEST_MUNPA_AGIT_CREATE_ID;
    int32_t nPlayerID = 0;
    int32_t nMunpaID = 0;
    int32_t nShopID = 0;

    FIELDS(nID, nPlayerID, nMunpaID, nShopID)
};

constexpr int32_t _PACKET_RESPONSE_MUNPA_AGIT_CREATE_ID = 29110;
struct _PACKET_RESPONSE_MUNPA_AGIT_CREATE
{
    int32_t nID = _PACKET_RESPONSE_MUNPA_AGIT_CREATE_ID;
    int32_t nReturnCode = 0;
    int32_t nMunpaAgitLevel = 0;
    int32_t nMunpaGold = 0;
    // The array length follows the eABILITY enum: unary plus yields the integer the template
    // needs. Adding an ability therefore resizes every packet with this array, and both ends must
    // be built from the same enum. The empty braces zero the floats, which would otherwise start
    // indeterminate in a local packet.
    std::array<float, +eABILITY::TOTAL_ABILITY> fAbility{};
    // Fixed at 100 entries whatever the number in use. There are no braces here, so the starting
    // contents depend on how _AURA_DATA initialises itself. The same pair of arrays recurs in the
    // food-eating, symbol and fireplace replies.
    std::array<_AURA_DATA, 100> AuraData;

    FIELDS(nID, nReturnCode, nMunpaAgitLevel, nMunpaGold, fAbility, AuraData)
};

constexpr int32_t _PACKET_REQUEST_MUNPA_AGIT_OPEN_ID = 29111;
struct _PACKET_REQUEST_MUNPA_AGIT_OPEN
{
    int32_t nID = _PACKET_REQUEST_MUNPA_AGIT_OPEN_ID;
    int32_t nMunpaID = 0;
    int32_t nAgitOpen = 0;
    int32_t nOutSiderOpen = 0;
    int32_t nAllyOpen = 0;

    FIELDS(nID, nMunpaID, nAgitOpen, nOutSiderOpen, nAllyOpen)
};

constexpr int32_t _PACKET_RESPONSE_MUNPA_AGIT_OPEN_ID = 29112;
// Returns the three open settings in the request's order, but with nReturnCode where the request
// has nMunpaID, so the guild is not repeated.
struct _PACKET_RESPONSE_MUNPA_AGIT_OPEN
{
    int32_t nID = _PACKET_RESPONSE_MUNPA_AGIT_OPEN_ID;
    int32_t nReturnCode = 0;
    int32_t nAgitOpen = 0;
    int32_t nOutSiderOpen = 0;
    int32_t nAllyOpen = 0;

    FIELDS(nID, nReturnCode, nAgitOpen, nOutSiderOpen, nAllyOpen)
};

constexpr int32_t _PACKET_REQUEST_MUNPA_AGIT_ADMIN_ID = 29113;
struct _PACKET_REQUEST_MUNPA_AGIT_ADMIN
{
    int32_t nID = _PACKET_REQUEST_MUNPA_AGIT_ADMIN_ID;
    int32_t nMunpaID = 0;
    int32_t nType = 0;
    int32_t nWantAdmin = 0;

    FIELDS(nID, nMunpaID, nType, nWantAdmin)
};

constexpr int32_t _PACKET_RESPONSE_MUNPA_AGIT_ADMIN_ID = 29114;
struct _PACKET_RESPONSE_MUNPA_AGIT_ADMIN
{
    int32_t nID = _PACKET_RESPONSE_MUNPA_AGIT_ADMIN_ID;
    int32_t nReturnCode = 0;
    int32_t nType = 0;
    // The request's counterpart is nWantAdmin; nType is present in both directions and lets the
    // receiver match the answer to the kind it asked about.
    int32_t nAdminID = 0;
    int32_t nMunpaGold = 0;

    FIELDS(nID, nReturnCode, nType, nAdminID, nMunpaGold)
};

constexpr int32_t _PACKET_REQUEST_MUNPA_AGIT_FOOD_MAKE_ID = 29115;
struct _PACKET_REQUEST_MUNPA_AGIT_FOOD_MAKE
{
    int32_t nID = _PACKET_REQUEST_MUNPA_AGIT_FOOD_MAKE_ID;
    int32_t nMunpaID = 0;
    int32_t nFoodID = 0;
    int32_t nMaterial01 = 0;
    int32_t nMaterial02 = 0;

    FIELDS(nID, nMunpaID, nFoodID, nMaterial01, nMaterial02)
};

constexpr int32_t _PACKET_RESPONSE_MUNPA_AGIT_FOOD_MAKE_ID = 29116;
struct _PACKET_RESPONSE_MUNPA_AGIT_FOOD_MAKE
{
    int32_t nID = _PACKET_RESPONSE_MUNPA_AGIT_FOOD_MAKE_ID;
    int32_t nReturnCode = 0;
    int32_t nMunpaGold = 0;
    // One full item record for each of the two materials named in the request, kept in the same
    // 01, 02 order.
    _ITEM_DATA UsedItem01;
    _ITEM_DATA UsedItem02;

    FIELDS(nID, nReturnCode, nMunpaGold, UsedItem01, UsedItem02)
};

constexpr int32_t _PACKET_REQUEST_MUNPA_AGIT_FOOD_INFO_ID = 29117;
struct _PACKET_REQUEST_MUNPA_AGIT_FOOD_INFO
{
    int32_t nID = _PACKET_REQUEST_MUNPA_AGIT_FOOD_INFO_ID;
    int32_t nMunpaID = 0;

    FIELDS(nID, nMunpaID)
};

constexpr int32_t _PACKET_RESPONSE_MUNPA_AGIT_FOOD_INFO_ID = 29118;
struct _PACKET_RESPONSE_MUNPA_AGIT_FOOD_INFO
{
    int32_t nID = _PACKET_RESPONSE_MUNPA_AGIT_FOOD_INFO_ID;
    int32_t nReturnCode = 0;
    _MUNPA_AGIT_FOOD_DATA FoodData;

    FIELDS(nID, nReturnCode, FoodData)
};

constexpr int32_t _PACKET_REQUEST_MUNPA_AGIT_FOOD_EAT_ID = 29119;
struct _PACKET_REQUEST_MUNPA_AGIT_FOOD_EAT
{
    int32_t nID = _PACKET_REQUEST_MUNPA_AGIT_FOOD_EAT_ID;
    int32_t nMunpaID = 0;
    int32_t nFoodID = 0;

    FIELDS(nID, nMunpaID, nFoodID)
};

constexpr int32_t _PACKET_RESPONSE_MUNPA_AGIT_FOOD_EAT_ID = 29120;
struct _PACKET_RESPONSE_MUNPA_AGIT_FOOD_EAT
{
    int32_t nID = _PACKET_RESPONSE_MUNPA_AGIT_FOOD_EAT_ID;
    int32_t nReturnCode = 0;
    // Repeated from the request's field so that nFoodCount can be tied to a food without
    // remembering what was asked.
    int32_t nFoodID = 0;
    int32_t nFoodCount = 0;
    std::array<float, +eABILITY::TOTAL_ABILITY> fAbility{};
    std::array<_AURA_DATA, 100> AuraData;

    FIELDS(nID, nReturnCode, nFoodID, nFoodCount, fAbility, AuraData)
};

constexpr int32_t _PACKET_REQUEST_MUNPA_AGIT_POTION_MAKE_ID = 29121;
struct _PACKET_REQUEST_MUNPA_AGIT_POTION_MAKE
{
    int32_t nID = _PACKET_REQUEST_MUNPA_AGIT_POTION_MAKE_ID;
    int32_t nMunpaID = 0;
    int32_t nItemID = 0;
    int32_t nMaterial01 = 0;
    int32_t nMaterial02 = 0;
    // This count is 16 bits wide, unlike the 32-bit fields before it, so a larger value is cut
    // down modulo 65536: 65537 would arrive as 1.
    uint16_t nItemCount = 0;

    FIELDS(nID, nMunpaID, nItemID, nMaterial01, nMaterial02, nItemCount)
};

constexpr int32_t _PACKET_RESPONSE_MUNPA_AGIT_POTION_MAKE_ID = 29122;
struct _PACKET_RESPONSE_MUNPA_AGIT_POTION_MAKE
{
    int32_t nID = _PACKET_RESPONSE_MUNPA_AGIT_POTION_MAKE_ID;
    int32_t nReturnCode = 0;
    int32_t nMunpaGold = 0;
    uint16_t nInventory = 0;
    _ITEM_DATA ItemMaterial01;
    _ITEM_DATA ItemMaterial02;
    _ITEM_DATA ItemData;
    // The whole storage record travels with the result, so the receiver can replace its copy
    // instead of working out the change from the item records.
    _MUNPA_STORAGE MunpaStorage;

    FIELDS(nID, nReturnCode, nMunpaGold, nInventory, ItemMaterial01, ItemMaterial02, ItemData, MunpaStorage)
};

constexpr int32_t _PACKET_REQUEST_MUNPA_AGIT_SYMBOL_LEVELUP_ID = 29123;
struct _PACKET_REQUEST_MUNPA_AGIT_SYMBOL_LEVELUP
{
    int32_t nID = _PACKET_REQUEST_MUNPA_AGIT_SYMBOL_LEVELUP_ID;
    int32_t nMunpaID = 0;

    FIELDS(nID, nMunpaID)
};

constexpr int32_t _PACKET_RESPONSE_MUNPA_AGIT_SYMBOL_LEVELUP_ID = 29124;
struct _PACKET_RESPONSE_MUNPA_AGIT_SYMBOL_LEVELUP
{
    int32_t nID = _PACKET_RESPONSE_MUNPA_AGIT_SYMBOL_LEVELUP_ID;
    int32_t nReturnCode = 0;
    int32_t nMunpaPoint = 0;
    int32_t nMunpaGold = 0;
    int32_t nBellLevel = 0;
    std::array<float, +eABILITY::TOTAL_ABILITY> fAbility{};
    std::array<_AURA_DATA, 100> AuraData;

    FIELDS(nID, nReturnCode, nMunpaPoint, nMunpaGold, nBellLevel, fAbility, AuraData)
};

constexpr int32_t _PACKET_REQUEST_MUNPA_AGIT_FIREPLACE_ID = 29125;
struct _PACKET_REQUEST_MUNPA_AGIT_FIREPLACE
{
    int32_t nID = _PACKET_REQUEST_MUNPA_AGIT_FIREPLACE_ID;
    int32_t nMunpaID = 0;
    int32_t nFireID = 0;

    FIELDS(nID, nMunpaID, nFireID)
};

constexpr int32_t _PACKET_RESPONSE_MUNPA_AGIT_FIREPLACE_ID = 29126;
struct _PACKET_RESPONSE_MUNPA_AGIT_FIREPLACE
{
    int32_t nID = _PACKET_RESPONSE_MUNPA_AGIT_FIREPLACE_ID;
    int32_t nReturnCode = 0;
    int32_t nMunpaGold = 0;
    int32_t nFireID = 0;
    std::array<float, +eABILITY::TOTAL_ABILITY> fAbility{};
    std::array<_AURA_DATA, 100> AuraData;

    FIELDS(nID, nReturnCode, nMunpaGold, nFireID, fAbility, AuraData)
};

// This one-way message takes an odd number, which flips the pattern: up to 29126 requests are odd
// and replies even, while from 29128 to 29137 requests are even and replies odd. Parity alone
// therefore cannot tell a request from a reply.
constexpr int32_t _PACKET_SEND_MUNPA_STORAGE_INFO_ID = 29127; // unused
struct _PACKET_SEND_MUNPA_STORAGE_INFO
{
    int32_t nID = _PACKET_SEND_MUNPA_STORAGE_INFO_ID;
    _MUNPA_STORAGE MunpaStorage;

    FIELDS(nID, MunpaStorage)
};

constexpr int32_t _PACKET_REQUEST_MUNPA_AGIT_INFO_ID = 29128;
struct _PACKET_REQUEST_MUNPA_AGIT_INFO
{
    int32_t nID = _PACKET_REQUEST_MUNPA_AGIT_INFO_ID;
    int32_t nPlayerID = 0;
    int32_t nMunpaID = 0;

    FIELDS(nID, nPlayerID, nMunpaID)
};

constexpr int32_t _PACKET_RESPONSE_MUNPA_AGIT_INFO_ID = 29129;
struct _PACKET_RESPONSE_MUNPA_AGIT_INFO
{
    int32_t nID = _PACKET_RESPONSE_MUNPA_AGIT_INFO_ID;
    int32_t nReturnCode = 0;
    _MUNPA_AGIT_DATA AgitData;

    FIELDS(nID, nReturnCode, AgitData)
};

constexpr int32_t _PACKET_REQUEST_MUNPA_AGIT_LEVEL_UP_ID = 29130;
struct _PACKET_REQUEST_MUNPA_AGIT_LEVEL_UP
{
    int32_t nID = _PACKET_REQUEST_MUNPA_AGIT_LEVEL_UP_ID;
    int32_t nMunpaID = 0;
    // The player comes after the guild here, whereas the manor info, manor creation and dungeon
    // info requests put the player first. Both are int32_t, so swapping them by position would
    // compile without complaint.
    int32_t nPlayerID = 0;

    FIELDS(nID, nMunpaID, nPlayerID)
};

constexpr int32_t _PACKET_RESPONSE_MUNPA_AGIT_LEVEL_UP_ID = 29131;
struct _PACKET_RESPONSE_MUNPA_AGIT_LEVEL_UP
{
    int32_t nID = _PACKET_RESPONSE_MUNPA_AGIT_LEVEL_UP_ID;
    int32_t nReturnCode = 0;
    int32_t nMunpaGold = 0;
    int32_t nAgitLevel = 0;

    FIELDS(nID, nReturnCode, nMunpaGold, nAgitLevel)
};

constexpr int32_t _PACKET_REQUEST_MUNPA_DUNGEON_INFO_ID = 29132;
struct _PACKET_REQUEST_MUNPA_DUNGEON_INFO
{
    int32_t nID = _PACKET_REQUEST_MUNPA_DUNGEON_INFO_ID;
    int32_t nPlayerID = 0;
    int32_t nMunpaID = 0;

    FIELDS(nID, nPlayerID, nMunpaID)
};

constexpr int32_t _PACKET_RESPONSE_MUNPA_DUNGEON_INFO_ID = 29133;
struct _PACKET_RESPONSE_MUNPA_DUNGEON_INFO
{
    int32_t nID = _PACKET_RESPONSE_MUNPA_DUNGEON_INFO_ID;
    int32_t nReturnCode = 0;
    _MUNPA_DUNGEON MunpaDungeon;

    FIELDS(nID, nReturnCode, MunpaDungeon)
};

constexpr int32_t _PACKET_REQUEST_MUNPA_AGIT_ADMIN_SETTING_ID = 29134;
struct _PACKET_REQUEST_MUNPA_AGIT_ADMIN_SETTING
{
    int32_t nID = _PACKET_REQUEST_MUNPA_AGIT_ADMIN_SETTING_ID;
    // The guild id is unsigned in this request and the reserve request, but int32_t in the others,
    // so moving a value between them involves a sign conversion.
    uint32_t dwMunpaID = 0;
    // Exactly three slots are always present, and the braces set them to zero, so any slot left
    // unfilled goes out as 0.
    std::array<int32_t, 3> nAdminTableID{};

    FIELDS(nID, dwMunpaID, nAdminTableID)
};

constexpr int32_t _PACKET_RESPONESE_MUNPA_AGIT_ADMIN_SETTING_ID = 29135;
struct _PACKET_RESPONESE_MUNPA_AGIT_ADMIN_SETTING
{
    int32_t nID = _PACKET_RESPONESE_MUNPA_AGIT_ADMIN_SETTING_ID;
    int32_t nReturnCode = 0;
    // Same record type as the manor info reply, so one routine for applying _MUNPA_AGIT_DATA can
    // serve both.
    _MUNPA_AGIT_DATA AgitData;

    FIELDS(nID, nReturnCode, AgitData)
};

constexpr int32_t _PACKET_REQUEST_MUNPA_AGIT_ADMIN_RESERVE_ID = 29136;
struct _PACKET_REQUEST_MUNPA_AGIT_ADMIN_RESERVE
{
    int32_t nID = _PACKET_REQUEST_MUNPA_AGIT_ADMIN_RESERVE_ID;
    uint32_t dwMunpaID = 0;

    FIELDS(nID, dwMunpaID)
};

constexpr int32_t _PACKET_RESPONESE_MUNPA_AGIT_ADMIN_RESERVE_ID = 29137;
struct _PACKET_RESPONESE_MUNPA_AGIT_ADMIN_RESERVE
{
    int32_t nID = _PACKET_RESPONESE_MUNPA_AGIT_ADMIN_RESERVE_ID;
    int32_t nReturnCode = 0;
    _MUNPA_AGIT_ADMIN_RESERVE AgitAdminReserve;

    FIELDS(nID, nReturnCode, AgitAdminReserve)
};

// One-way message with no matching request. It carries the same record as the dungeon info reply
// but without nReturnCode, so the record follows nID directly and the two layouts are not
// interchangeable.
constexpr int32_t _PACKET_BROADCAST_MUNPA_DUNGEON_INFO_ID = 29138;
struct _PACKET_BROADCAST_MUNPA_DUNGEON_INFO
{
    int32_t nID = _PACKET_BROADCAST_MUNPA_DUNGEON_INFO_ID;
    _MUNPA_DUNGEON MunpaDungeon;

    FIELDS(nID, MunpaDungeon)
};

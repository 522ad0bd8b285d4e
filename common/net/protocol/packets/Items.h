/*
 * Declares the data packets for wearing and switching equipment, costumes, effects, pet and couple
 * items, and for shops, inventory and storage. The numbers run from 11001 to 11006 and from 11011
 * to 11084, and each struct presets nID to its own. A request is followed by its response under
 * the next number; 11037, 11038, 11049, 11050, 11061, 11062, 11077 and 11080 stand alone as send
 * or broadcast packets. Amounts and item records in the answers let the receiver replace what it
 * holds. FIELDS repeats the members in declaration order, so both must be changed together.
 */
#pragma once

// Equipment and its presets, inventory and storage, shops, appearance effects, couples.

#include "engine/Fields.h"
#include "engine/Slots.h"
#include "engine/text/UserText.h"
#include "net/protocol/Enums.h"
#include "net/protocol/records/Groups.h"
#include "net/protocol/records/Items.h"
#include "net/protocol/records/User.h"
#include "net/protocol/records/Values.h"

#include <array>
#include <cstdint>

// ---- Equipment -------------------------------------------------------------------------------------------

constexpr int32_t _PACKET_REQUEST_ITEM_EQUIP_ID = 11001;
// Names the item by nSerial and its place by preset and slot together. Costumes, effects and
// couple items follow the same pattern, each with its own preset field and its own slot type.
struct _PACKET_REQUEST_ITEM_EQUIP
{
    int32_t nID = _PACKET_REQUEST_ITEM_EQUIP_ID;
    int32_t nSerial = 0;
    int32_t nEquipPreset = 0;
    // The braces set the value 0, so a slot that was never filled in can't be told from a slot
    // whose value is 0.
    eEQUIPSLOT eEquipSlot{};

    FIELDS(nID, nSerial, nEquipPreset, eEquipSlot)
};

constexpr int32_t _PACKET_RESPONSE_ITEM_EQUIP_ID = 11002;
// Repeats serial, preset and slot, so the receiver can apply the change from the answer alone,
// provided nReturnCode allows it.
struct _PACKET_RESPONSE_ITEM_EQUIP
{
    int32_t nID = _PACKET_RESPONSE_ITEM_EQUIP_ID;
    int32_t nReturnCode = 0;
    int32_t nSerial = 0;
    int32_t nEquipPreset = 0;
    eEQUIPSLOT eEquipSlot{};

    FIELDS(nID, nReturnCode, nSerial, nEquipPreset, eEquipSlot)
};

constexpr int32_t _PACKET_REQUEST_ITEM_UNEQUIP_ID = 11003;
// Has exactly the fields of 11001; only the number in nID tells taking off from putting on.
struct _PACKET_REQUEST_ITEM_UNEQUIP
{
    int32_t nID = _PACKET_REQUEST_ITEM_UNEQUIP_ID;
    int32_t nSerial = 0;
    int32_t nEquipPreset = 0;
    eEQUIPSLOT eEquipSlot{};

    FIELDS(nID, nSerial, nEquipPreset, eEquipSlot)
};

constexpr int32_t _PACKET_RESPONSE_ITEM_UNEQUIP_ID = 11004;
struct _PACKET_RESPONSE_ITEM_UNEQUIP
{
    int32_t nID = _PACKET_RESPONSE_ITEM_UNEQUIP_ID;
    int32_t nReturnCode = 0;
    int32_t nSerial = 0;
    int32_t nEquipPreset = 0;
    eEQUIPSLOT eEquipSlot{};

    FIELDS(nID, nReturnCode, nSerial, nEquipPreset, eEquipSlot)
};

constexpr int32_t _PACKET_REQUEST_ITEM_PRESET_ID = 11005;
// Switches a whole preset, so no serial or slot is needed. The answer returns the preset number
// but not the items in it, so the receiver must already know them.
struct _PACKET_REQUEST_ITEM_PRESET
{
    int32_t nID = _PACKET_REQUEST_ITEM_PRESET_ID;
    int32_t nEquipPreset = 0;

    FIELDS(nID, nEquipPreset)
};

constexpr int32_t _PACKET_RESPONSE_ITEM_PRESET_ID = 11006;
struct _PACKET_RESPONSE_ITEM_PRESET
{
    int32_t nID = _PACKET_RESPONSE_ITEM_PRESET_ID;
    int32_t nReturnCode = 0;
    int32_t nEquipPreset = 0;

    FIELDS(nID, nReturnCode, nEquipPreset)
};

// ---- Costumes --------------------------------------------------------------------------------------------

constexpr int32_t _PACKET_REQUEST_COSTUME_EQUIP_ID = 11011;
// nCostumePreset is separate from nEquipPreset: the two are switched by different requests, 11015
// and 11005, and a number from one says nothing about the other.
struct _PACKET_REQUEST_COSTUME_EQUIP
{
    int32_t nID = _PACKET_REQUEST_COSTUME_EQUIP_ID;
    int32_t nSerial = 0;
    int32_t nCostumePreset = 0;
    eCOSTUMESLOT eCostumeSlot{};

    FIELDS(nID, nSerial, nCostumePreset, eCostumeSlot)
};

constexpr int32_t _PACKET_RESPONSE_COSTUME_EQUIP_ID = 11012;
struct _PACKET_RESPONSE_COSTUME_EQUIP
{
    int32_t nID = _PACKET_RESPONSE_COSTUME_EQUIP_ID;
    int32_t nReturnCode = 0;
    int32_t nSerial = 0;
    int32_t nCostumePreset = 0;
    eCOSTUMESLOT eCostumeSlot{};

    FIELDS(nID, nReturnCode, nSerial, nCostumePreset, eCostumeSlot)
};

constexpr int32_t _PACKET_REQUEST_COSTUME_UNEQUIP_ID = 11013;
// Same fields as 11011, told apart by nID alone, just as with ordinary equipment.
struct _PACKET_REQUEST_COSTUME_UNEQUIP
{
    int32_t nID = _PACKET_REQUEST_COSTUME_UNEQUIP_ID;
    int32_t nSerial = 0;
    int32_t nCostumePreset = 0;
    eCOSTUMESLOT eCostumeSlot{};

    FIELDS(nID, nSerial, nCostumePreset, eCostumeSlot)
};

constexpr int32_t _PACKET_RESPONSE_COSTUME_UNEQUIP_ID = 11014;
struct _PACKET_RESPONSE_COSTUME_UNEQUIP
{
    int32_t nID = _PACKET_RESPONSE_COSTUME_UNEQUIP_ID;
    int32_t nReturnCode = 0;
    int32_t nSerial = 0;
    int32_t nCostumePreset = 0;
    eCOSTUMESLOT eCostumeSlot{};

    FIELDS(nID, nReturnCode, nSerial, nCostumePreset, eCostumeSlot)
};

constexpr int32_t _PACKET_REQUEST_COSTUME_PRESET_ID = 11015;
// Changes the costume preset only and leaves it to 11005 to change the one for equipment.
struct _PACKET_REQUEST_COSTUME_PRESET
{
    int32_t nID = _PACKET_REQUEST_COSTUME_PRESET_ID;
    int32_t nCostumePreset = 0;

    FIELDS(nID, nCostumePreset)
};

constexpr int32_t _PACKET_RESPONSE_COSTUME_PRESET_ID = 11016;
struct _PACKET_RESPONSE_COSTUME_PRESET
{
    int32_t nID = _PACKET_RESPONSE_COSTUME_PRESET_ID;
    int32_t nReturnCode = 0;
    int32_t nCostumePreset = 0;

    FIELDS(nID, nReturnCode, nCostumePreset)
};

// ---- Potions and shops -----------------------------------------------------------------------------------

constexpr int32_t _PACKET_REQUEST_DRINK_POTION_ID = 11017;
struct _PACKET_REQUEST_DRINK_POTION
{
    int32_t nID = _PACKET_REQUEST_DRINK_POTION_ID;
    int32_t nPotionSerial = 0;

    FIELDS(nID, nPotionSerial)
};

constexpr int32_t _PACKET_RESPONSE_DRINK_POTION_ID = 11018;
// Returns nCount for the potion and the complete nPoint array, not a single changed value, so the
// receiver needn't know which points the potion acts on.
struct _PACKET_RESPONSE_DRINK_POTION
{
    int32_t nID = _PACKET_RESPONSE_DRINK_POTION_ID;
    int32_t nReturnCode = 0;
    int32_t nPotionSerial = 0;
    int32_t nCount = 0;
    std::array<int32_t, +ePOINT::TOTAL_POINT> nPoint{};

    FIELDS(nID, nReturnCode, nPotionSerial, nCount, nPoint)
};

constexpr int32_t _PACKET_REQUEST_ITEM_SELL_ID = 11019; // entries at the same index in both arrays belong together
// Takes up to 250 entries at once. To sell 3 pieces of serial 71, set nSerial[0] to 71 and
// nCount[0] to 3; the other 249 pairs stay 0. There is no field for the number of entries, and the
// two arrays take 1000 bytes each even for a single sale.
struct _PACKET_REQUEST_ITEM_SELL
{
    int32_t nID = _PACKET_REQUEST_ITEM_SELL_ID;
    std::array<int32_t, 250> nSerial{};
    std::array<int32_t, 250> nCount{};

    FIELDS(nID, nSerial, nCount)
};

constexpr int32_t _PACKET_RESPONSE_ITEM_SELL_ID = 11020;
// Returns both arrays in the layout of the request together with one nGold for the whole sale, so
// there is no amount for each entry.
struct _PACKET_RESPONSE_ITEM_SELL
{
    int32_t nID = _PACKET_RESPONSE_ITEM_SELL_ID;
    int32_t nReturnCode = 0;
    int32_t nGold = 0;
    std::array<int32_t, 250> nSerial{};
    std::array<int32_t, 250> nCount{};

    FIELDS(nID, nReturnCode, nGold, nSerial, nCount)
};

constexpr int32_t _PACKET_REQUEST_BUY_ITEM_ID = 11021;
// Names a shop entry by nShopID, not an item, so the buyer learns the actual item records from the
// answer. nPaymentSelect and nSaleShop start at 0 and are sent even if the caller never sets them.
struct _PACKET_REQUEST_BUY_ITEM
{
    int32_t nID = _PACKET_REQUEST_BUY_ITEM_ID;
    int32_t nShopID = 0;
    int32_t nCount = 0;
    int32_t nPaymentSelect = 0;
    int32_t nSaleShop = 0;

    FIELDS(nID, nShopID, nCount, nPaymentSelect, nSaleShop)
};

constexpr int32_t _PACKET_RESPONSE_BUY_ITEM_ID = 11022; // currencies: amounts after the purchase
struct _PACKET_RESPONSE_BUY_ITEM
{
    int32_t nID = _PACKET_RESPONSE_BUY_ITEM_ID;
    int32_t nReturnCode = 0;
    int32_t nShopID = 0;
    int32_t nCash = 0;
    int32_t nRuby = 0;
    int32_t nGold = 0;
    int32_t nSocialPoint = 0;
    int32_t nMileage = 0;
    // One number for each value below TOTAL_BUYSLOT, with the unary plus making the enumerator an
    // integer. A change to eBUYSLOT alters the length here and in 11028.
    std::array<int32_t, +eBUYSLOT::TOTAL_BUYSLOT> nBuySlot{};
    // Neither time has an initialiser, so an unfilled one holds what _DATETIME sets by default.
    _DATETIME FreeCoolTimePremium;
    _DATETIME FreeCoolTimeSocial;
    // What was bought can be in three places: here, in ItemDataBonus and in the 11 entries of
    // ItemDataSequence. Code that reads only this record can miss items.
    _ITEM_DATA ItemData;
    _ITEM_DATA ItemDataBonus;
    std::array<_ITEM_DATA, 11> ItemDataSequence;

    FIELDS(nID, nReturnCode, nShopID, nCash, nRuby, nGold, nSocialPoint, nMileage, nBuySlot, FreeCoolTimePremium,
           FreeCoolTimeSocial, ItemData, ItemDataBonus, ItemDataSequence)
};

constexpr int32_t _PACKET_REQUEST_COSTUME_HIDE_ID = 11023;
// nHide is a value in the packet, so hiding and showing share one number, unlike equipping and
// unequipping, which have one each.
struct _PACKET_REQUEST_COSTUME_HIDE
{
    int32_t nID = _PACKET_REQUEST_COSTUME_HIDE_ID;
    int32_t nSerial = 0;
    int32_t nCostumePreset = 0;
    eCOSTUMESLOT eCostumeSlot{};
    int32_t nHide = 0;

    FIELDS(nID, nSerial, nCostumePreset, eCostumeSlot, nHide)
};

constexpr int32_t _PACKET_RESPONSE_COSTUME_HIDE_ID = 11024;
struct _PACKET_RESPONSE_COSTUME_HIDE
{
    int32_t nID = _PACKET_RESPONSE_COSTUME_HIDE_ID;
    int32_t nReturnCode = 0;
    int32_t nSerial = 0;
    int32_t nCostumePreset = 0;
    eCOSTUMESLOT eCostumeSlot{};
    int32_t nHide = 0;

    FIELDS(nID, nReturnCode, nSerial, nCostumePreset, eCostumeSlot, nHide)
};

constexpr int32_t _PACKET_REQUEST_BUY_MUNPA_ITEM_ID = 11025;
// Lacks the nPaymentSelect and nSaleShop of 11021, so a guild purchase can't state a way of
// paying.
struct _PACKET_REQUEST_BUY_MUNPA_ITEM
{
    int32_t nID = _PACKET_REQUEST_BUY_MUNPA_ITEM_ID;
    int32_t nShopID = 0;
    int32_t nCount = 0;

    FIELDS(nID, nShopID, nCount)
};

constexpr int32_t _PACKET_RESPONSE_BUY_MUNPA_ITEM_ID = 11026;
// Carries MunpaStorage as well as ItemData, so the receiver can refresh the guild's storage from
// the same answer. Buy slots, bonus item and item sequence, known from 11022, don't exist here.
struct _PACKET_RESPONSE_BUY_MUNPA_ITEM
{
    int32_t nID = _PACKET_RESPONSE_BUY_MUNPA_ITEM_ID;
    int32_t nReturnCode = 0;
    int32_t nShopID = 0;
    int32_t nCash = 0;
    int32_t nRuby = 0;
    int32_t nGold = 0;
    int32_t nSocialPoint = 0;
    int32_t nMileage = 0;
    _DATETIME FreeCoolTimePremium;
    _DATETIME FreeCoolTimeSocial;
    _MUNPA_STORAGE MunpaStorage;
    _ITEM_DATA ItemData;

    FIELDS(nID, nReturnCode, nShopID, nCash, nRuby, nGold, nSocialPoint, nMileage, FreeCoolTimePremium,
           FreeCoolTimeSocial, MunpaStorage, ItemData)
};

constexpr int32_t _PACKET_REQUEST_BUY_ARENA_ITEM_ID = 11027;
// Has the same fields as 11025, so the number alone decides which shop nShopID is looked up in.
struct _PACKET_REQUEST_BUY_ARENA_ITEM
{
    int32_t nID = _PACKET_REQUEST_BUY_ARENA_ITEM_ID;
    int32_t nShopID = 0;
    int32_t nCount = 0;

    FIELDS(nID, nShopID, nCount)
};

constexpr int32_t _PACKET_RESPONSE_BUY_ARENA_ITEM_ID = 11028;
// Has nArenaPoint where 11022 has nSocialPoint and nMileage; the remaining fields match. Code
// shared by both answers must not read or reset those two amounts here.
struct _PACKET_RESPONSE_BUY_ARENA_ITEM
{
    int32_t nID = _PACKET_RESPONSE_BUY_ARENA_ITEM_ID;
    int32_t nReturnCode = 0;
    int32_t nShopID = 0;
    int32_t nCash = 0;
    int32_t nRuby = 0;
    int32_t nGold = 0;
    int32_t nArenaPoint = 0;
    std::array<int32_t, +eBUYSLOT::TOTAL_BUYSLOT> nBuySlot{};
    _DATETIME FreeCoolTimePremium;
    _DATETIME FreeCoolTimeSocial;
    _ITEM_DATA ItemData;
    _ITEM_DATA ItemDataBonus;
    std::array<_ITEM_DATA, 11> ItemDataSequence;

    FIELDS(nID, nReturnCode, nShopID, nCash, nRuby, nGold, nArenaPoint, nBuySlot, FreeCoolTimePremium,
           FreeCoolTimeSocial, ItemData, ItemDataBonus, ItemDataSequence)
};

constexpr int32_t _PACKET_REQUEST_BUY_LUCKY_SHOP_ITEM_ID = 11029;
// Has no count, so each request stands for one shop entry.
struct _PACKET_REQUEST_BUY_LUCKY_SHOP_ITEM
{
    int32_t nID = _PACKET_REQUEST_BUY_LUCKY_SHOP_ITEM_ID;
    int32_t nShopID = 0;

    FIELDS(nID, nShopID)
};

constexpr int32_t _PACKET_RESPONSE_BUY_LUCKY_SHOP_ITEM_ID = 11030;
// Brings a single ItemData and neither buy slots nor bonus items, but the same five currency
// amounts as 11022.
struct _PACKET_RESPONSE_BUY_LUCKY_SHOP_ITEM
{
    int32_t nID = _PACKET_RESPONSE_BUY_LUCKY_SHOP_ITEM_ID;
    int32_t nReturnCode = 0;
    int32_t nShopID = 0;
    int32_t nCash = 0;
    int32_t nRuby = 0;
    int32_t nGold = 0;
    int32_t nSocialPoint = 0;
    int32_t nMileage = 0;
    _DATETIME FreeCoolTimePremium;
    _DATETIME FreeCoolTimeSocial;
    _ITEM_DATA ItemData;

    FIELDS(nID, nReturnCode, nShopID, nCash, nRuby, nGold, nSocialPoint, nMileage, FreeCoolTimePremium,
           FreeCoolTimeSocial, ItemData)
};

constexpr int32_t _PACKET_REQUEST_RESET_LUCKY_SHOP_ITEM_ID = 11031;
struct _PACKET_REQUEST_RESET_LUCKY_SHOP_ITEM
{
    int32_t nID = _PACKET_REQUEST_RESET_LUCKY_SHOP_ITEM_ID;

    FIELDS(nID)
};

constexpr int32_t _PACKET_RESPONSE_RESET_LUCKY_SHOP_ITEM_ID = 11032;
// Combines currency amounts with the full list, so the receiver can update both at once.
// nResetTime isn't included; it comes with 11034 and 11037.
struct _PACKET_RESPONSE_RESET_LUCKY_SHOP_ITEM
{
    int32_t nID = _PACKET_RESPONSE_RESET_LUCKY_SHOP_ITEM_ID;
    int32_t nReturnCode = 0;
    int32_t nCash = 0;
    int32_t nRuby = 0;
    int32_t nGold = 0;
    int32_t nSocialPoint = 0;
    int32_t nMileage = 0;
    std::array<_LUCKY_SHOP_INFO, 200> LuckyShopInfo;

    FIELDS(nID, nReturnCode, nCash, nRuby, nGold, nSocialPoint, nMileage, LuckyShopInfo)
};

constexpr int32_t _PACKET_REQUEST_LUCKY_SHOP_LIST_ID = 11033;
struct _PACKET_REQUEST_LUCKY_SHOP_LIST
{
    int32_t nID = _PACKET_REQUEST_LUCKY_SHOP_LIST_ID;

    FIELDS(nID)
};

constexpr int32_t _PACKET_RESPONSE_LUCKY_SHOP_LIST_ID = 11034;
// Holds the same list and reset time as 11037, plus a return code because it answers a request.
// The list length of 200 is written out in 11032, 11034 and 11037, so all three have to change
// together.
struct _PACKET_RESPONSE_LUCKY_SHOP_LIST
{
    int32_t nID = _PACKET_RESPONSE_LUCKY_SHOP_LIST_ID;
    int32_t nReturnCode = 0;
    std::array<_LUCKY_SHOP_INFO, 200> LuckyShopInfo;
    int32_t nResetTime = 0;

    FIELDS(nID, nReturnCode, LuckyShopInfo, nResetTime)
};

constexpr int32_t _PACKET_REQUEST_MUNPA_REWARD_ITEM_ID = 11035;
// Gives the item by both nSerial and nItemID and the player to be rewarded by nRewardPlayerID. The
// answer holds only a return code, so the sender must remember what it gave to whom.
struct _PACKET_REQUEST_MUNPA_REWARD_ITEM
{
    int32_t nID = _PACKET_REQUEST_MUNPA_REWARD_ITEM_ID;
    int32_t nSerial = 0;
    int32_t nItemID = 0;
    int32_t nCount = 0;
    int32_t nRewardPlayerID = 0;

    FIELDS(nID, nSerial, nItemID, nCount, nRewardPlayerID)
};

constexpr int32_t _PACKET_RESPONSE_MUNPA_REWARD_ITEM_ID = 11036;
struct _PACKET_RESPONSE_MUNPA_REWARD_ITEM
{
    int32_t nID = _PACKET_RESPONSE_MUNPA_REWARD_ITEM_ID;
    int32_t nReturnCode = 0;

    FIELDS(nID, nReturnCode)
};

constexpr int32_t _PACKET_SEND_LUCKY_SHOP_LIST_ID = 11037;
// The list without a request before it, hence no nReturnCode. A receiver can treat it like 11034
// once it has passed over that field.
struct _PACKET_SEND_LUCKY_SHOP_LIST
{
    int32_t nID = _PACKET_SEND_LUCKY_SHOP_LIST_ID;
    std::array<_LUCKY_SHOP_INFO, 200> LuckyShopInfo;
    int32_t nResetTime = 0;

    FIELDS(nID, LuckyShopInfo, nResetTime)
};

// ---- Inventory -------------------------------------------------------------------------------------------

constexpr int32_t _PACKET_SEND_INVENTORY_INFO_ID = 11038;
// Sends the whole inventory as 250 slots. The same number is written out for storage, for sorting
// and for the arrays of 11019 and 11020, not taken from a shared constant, so changing the size
// means changing all of them.
struct _PACKET_SEND_INVENTORY_INFO
{
    int32_t nID = _PACKET_SEND_INVENTORY_INFO_ID;
    Slots<_ITEM_DATA, 250> ItemData;

    FIELDS(nID, ItemData)
};

constexpr int32_t _PACKET_REQUEST_INVENTORY_SORT_ID = 11039;
struct _PACKET_REQUEST_INVENTORY_SORT
{
    int32_t nID = _PACKET_REQUEST_INVENTORY_SORT_ID;

    FIELDS(nID)
};

constexpr int32_t _PACKET_RESPONSE_INVENTORY_SORT_ID = 11040;
// Has no return code: the complete inventory in its new order is the answer, and it replaces the
// old one slot by slot.
struct _PACKET_RESPONSE_INVENTORY_SORT
{
    int32_t nID = _PACKET_RESPONSE_INVENTORY_SORT_ID;
    Slots<_ITEM_DATA, 250> ItemData;

    FIELDS(nID, ItemData)
};

// ---- Presets ---------------------------------------------------------------------------------------------

constexpr int32_t _PACKET_REQUEST_DECK_PRESET_CHANGE_ID = 11041;
struct _PACKET_REQUEST_DECK_PRESET_CHANGE
{
    int32_t nID = _PACKET_REQUEST_DECK_PRESET_CHANGE_ID;
    int32_t nPreset = 0;

    FIELDS(nID, nPreset)
};

constexpr int32_t _PACKET_RESPONSE_DECK_PRESET_CHANGE_ID = 11042;
// nReturnCode comes last here, as in 11044 and 11046, and not straight after nID as in the other
// answers of this file that have one. Code that reads the return code at a fixed place would take
// nPreset for it.
struct _PACKET_RESPONSE_DECK_PRESET_CHANGE
{
    int32_t nID = _PACKET_RESPONSE_DECK_PRESET_CHANGE_ID;
    int32_t nPreset = 0;
    int32_t nReturnCode = 0;

    FIELDS(nID, nPreset, nReturnCode)
};

constexpr int32_t _PACKET_REQUEST_AUTO_SKILL_ID = 11043;
struct _PACKET_REQUEST_AUTO_SKILL
{
    int32_t nID = _PACKET_REQUEST_AUTO_SKILL_ID;
    int32_t nPreset = 0;
    // Five skills for the one preset named in nPreset. They are sent together, so changing one
    // means sending the other four again, or they go out as 0.
    std::array<int32_t, 5> nAutoSkill{};

    FIELDS(nID, nPreset, nAutoSkill)
};

constexpr int32_t _PACKET_RESPONSE_AUTO_SKILL_ID = 11044;
struct _PACKET_RESPONSE_AUTO_SKILL
{
    int32_t nID = _PACKET_RESPONSE_AUTO_SKILL_ID;
    int32_t nPreset = 0;
    std::array<int32_t, 5> nAutoSkill{};
    int32_t nReturnCode = 0;

    FIELDS(nID, nPreset, nAutoSkill, nReturnCode)
};

constexpr int32_t _PACKET_REQUEST_DECK_STRING_ID = 11045;
// Names one preset at a time. The answer repeats preset and text, so the receiver can store the
// name from there.
struct _PACKET_REQUEST_DECK_STRING
{
    int32_t nID = _PACKET_REQUEST_DECK_STRING_ID;
    int32_t nPreset = 0;
    FixedUserText<1024> szName;

    FIELDS(nID, nPreset, szName)
};

constexpr int32_t _PACKET_RESPONSE_DECK_STRING_ID = 11046;
struct _PACKET_RESPONSE_DECK_STRING
{
    int32_t nID = _PACKET_RESPONSE_DECK_STRING_ID;
    int32_t nPreset = 0;
    FixedUserText<1024> szName;
    int32_t nReturnCode = 0;

    FIELDS(nID, nPreset, szName, nReturnCode)
};

constexpr int32_t _PACKET_REQUEST_DECK_BATTLE_POWER_INFO_ID = 11047;
struct _PACKET_REQUEST_DECK_BATTLE_POWER_INFO
{
    int32_t nID = _PACKET_REQUEST_DECK_BATTLE_POWER_INFO_ID;

    FIELDS(nID)
};

constexpr int32_t _PACKET_RESPONSE_DECK_BATTLE_POWER_INFO_ID = 11048;
// Sends the values for all presets, so the request needs no preset number. The length 3 matches
// DeckData in 11049, and the two have to be changed together.
struct _PACKET_RESPONSE_DECK_BATTLE_POWER_INFO
{
    int32_t nID = _PACKET_RESPONSE_DECK_BATTLE_POWER_INFO_ID;
    std::array<float, 3> fBattlePower{}; // by preset

    FIELDS(nID, fBattlePower)
};

constexpr int32_t _PACKET_SEND_DECK_INFO_ID = 11049;
// Sends all three decks at once without a request; later changes to one of them go through 11041
// to 11046, which name it by nPreset.
struct _PACKET_SEND_DECK_INFO
{
    int32_t nID = _PACKET_SEND_DECK_INFO_ID;
    std::array<_DECK_DATA, 3> DeckData;

    FIELDS(nID, DeckData)
};

constexpr int32_t _PACKET_SEND_NEXTSHOP_INFO_ID = 11050;
struct _PACKET_SEND_NEXTSHOP_INFO
{
    int32_t nID = _PACKET_SEND_NEXTSHOP_INFO_ID;
    // Room for 100 IDs, zeroed at the start and without a count, so a reader has to go by the
    // contents to find where the used ones end.
    std::array<int32_t, 100> nNextShopID{};

    FIELDS(nID, nNextShopID)
};

// ---- Appearance effects ----------------------------------------------------------------------------------

constexpr int32_t _PACKET_REQUEST_BUY_EFFECT_ID = 11051;
// Buying goes by nEffectID, equipping and unequipping by nSerial. Both are int32_t, so the
// compiler won't catch one passed for the other.
struct _PACKET_REQUEST_BUY_EFFECT
{
    int32_t nID = _PACKET_REQUEST_BUY_EFFECT_ID;
    int32_t nEffectID = 0;

    FIELDS(nID, nEffectID)
};

constexpr int32_t _PACKET_RESPONSE_BUY_EFFECT_ID = 11052;
// Here nGold stands before nRuby, while in the shop answers above nRuby comes first. Setting the
// members by position in the order used there would swap the two amounts.
struct _PACKET_RESPONSE_BUY_EFFECT
{
    int32_t nID = _PACKET_RESPONSE_BUY_EFFECT_ID;
    int32_t nReturnCode = 0;
    int32_t nCash = 0;
    int32_t nGold = 0;
    int32_t nRuby = 0;
    _EFFECT_DATA EffectData;

    FIELDS(nID, nReturnCode, nCash, nGold, nRuby, EffectData)
};

constexpr int32_t _PACKET_REQUEST_EQUIP_EFFECT_ID = 11053;
// Works like 11001 with effect types: serial for the effect, preset and slot for the place.
struct _PACKET_REQUEST_EQUIP_EFFECT
{
    int32_t nID = _PACKET_REQUEST_EQUIP_EFFECT_ID;
    int32_t nSerial = 0;
    int32_t nEffectPreset = 0;
    eEFFECTSLOT eEffectSlot{};

    FIELDS(nID, nSerial, nEffectPreset, eEffectSlot)
};

constexpr int32_t _PACKET_RESPONSE_EQUIP_EFFECT_ID = 11054;
struct _PACKET_RESPONSE_EQUIP_EFFECT
{
    int32_t nID = _PACKET_RESPONSE_EQUIP_EFFECT_ID;
    int32_t nReturnCode = 0;
    int32_t nSerial = 0;
    int32_t nEffectPreset = 0;
    eEFFECTSLOT eEffectSlot{};

    FIELDS(nID, nReturnCode, nSerial, nEffectPreset, eEffectSlot)
};

constexpr int32_t _PACKET_REQUEST_UNEQUIP_EFFECT_ID = 11055;
struct _PACKET_REQUEST_UNEQUIP_EFFECT
{
    int32_t nID = _PACKET_REQUEST_UNEQUIP_EFFECT_ID;
    int32_t nSerial = 0;
    int32_t nEffectPreset = 0;
    eEFFECTSLOT eEffectSlot{};

    FIELDS(nID, nSerial, nEffectPreset, eEffectSlot)
};

constexpr int32_t _PACKET_RESPONSE_UNEQUIP_EFFECT_ID = 11056;
struct _PACKET_RESPONSE_UNEQUIP_EFFECT
{
    int32_t nID = _PACKET_RESPONSE_UNEQUIP_EFFECT_ID;
    int32_t nReturnCode = 0;
    int32_t nSerial = 0;
    int32_t nEffectPreset = 0;
    eEFFECTSLOT eEffectSlot{};

    FIELDS(nID, nReturnCode, nSerial, nEffectPreset, eEffectSlot)
};

constexpr int32_t _PACKET_REQUEST_PRESET_EFFECT_ID = 11057; // unused
struct _PACKET_REQUEST_PRESET_EFFECT
{
    int32_t nID = _PACKET_REQUEST_PRESET_EFFECT_ID;
    int32_t nEffectPreset = 0;

    FIELDS(nID, nEffectPreset)
};

constexpr int32_t _PACKET_RESPONSE_PRESET_EFFECT_ID = 11058; // unused
struct _PACKET_RESPONSE_PRESET_EFFECT
{
    int32_t nID = _PACKET_RESPONSE_PRESET_EFFECT_ID;
    int32_t nReturnCode = 0;
    int32_t nEffectPreset = 0;

    FIELDS(nID, nReturnCode, nEffectPreset)
};

constexpr int32_t _PACKET_REQUEST_ADDTIME_EFFECT_ID = 11059;
// Sends the serial and the effect ID together, unlike the equip requests, which give the serial
// alone.
struct _PACKET_REQUEST_ADDTIME_EFFECT
{
    int32_t nID = _PACKET_REQUEST_ADDTIME_EFFECT_ID;
    int32_t nSerial = 0;
    int32_t nEffectID = 0;

    FIELDS(nID, nSerial, nEffectID)
};

constexpr int32_t _PACKET_RESPONSE_ADDTIME_EFFECT_ID = 11060;
// Returns the serial and the currency amounts but no time, so the receiver can't read the new
// duration from this answer.
struct _PACKET_RESPONSE_ADDTIME_EFFECT
{
    int32_t nID = _PACKET_RESPONSE_ADDTIME_EFFECT_ID;
    int32_t nReturnCode = 0;
    int32_t nSerial = 0;
    int32_t nCash = 0;
    int32_t nGold = 0;
    int32_t nRuby = 0;

    FIELDS(nID, nReturnCode, nSerial, nCash, nGold, nRuby)
};

constexpr int32_t _PACKET_BROADCAST_UPDATE_EFFECT_ID = 11061;
// Carries one record for each effect slot of a preset, so the receiver can replace the whole set
// and needn't work out which slot changed. nSequenceID is the only field that can say whose
// effects they are.
struct _PACKET_BROADCAST_UPDATE_EFFECT
{
    int32_t nID = _PACKET_BROADCAST_UPDATE_EFFECT_ID;
    int32_t nSequenceID = 0;
    int32_t nPreset = 0;
    std::array<_EFFECT_DATA, +eEFFECTSLOT::TOTAL_EFFECTSLOT> EffectData;

    FIELDS(nID, nSequenceID, nPreset, EffectData)
};

// ---- Storage ---------------------------------------------------------------------------------------------

constexpr int32_t _PACKET_SEND_STORAGE_INFO_ID = 11062;
struct _PACKET_SEND_STORAGE_INFO
{
    int32_t nID = _PACKET_SEND_STORAGE_INFO_ID;
    Slots<_ITEM_DATA, 250> StorageData;

    FIELDS(nID, StorageData)
};

constexpr int32_t _PACKET_REQUEST_ITEM_STORAGE_SLOT_IN_ID = 11063;
// nCount allows part of a stack to be moved: for 5 out of 20 pieces, send the serial and 5.
struct _PACKET_REQUEST_ITEM_STORAGE_SLOT_IN
{
    int32_t nID = _PACKET_REQUEST_ITEM_STORAGE_SLOT_IN_ID;
    int32_t nSerial = 0;
    int32_t nCount = 0;

    FIELDS(nID, nSerial, nCount)
};

constexpr int32_t _PACKET_RESPONSE_ITEM_STORAGE_SLOT_IN_ID = 11064;
// A move touches both sides, so inventory and storage come back in full, 250 slots each. Check
// nReturnCode before replacing anything, since slots that were never filled hold only their
// defaults.
struct _PACKET_RESPONSE_ITEM_STORAGE_SLOT_IN
{
    int32_t nID = _PACKET_RESPONSE_ITEM_STORAGE_SLOT_IN_ID;
    int32_t nReturnCode = 0;
    Slots<_ITEM_DATA, 250> ItemData;
    Slots<_ITEM_DATA, 250> StorageData;

    FIELDS(nID, nReturnCode, ItemData, StorageData)
};

constexpr int32_t _PACKET_REQUEST_ITEM_STORAGE_SLOT_OUT_ID = 11065;
// Same fields as 11063; the direction of the move lies only in nID, so a mistaken struct would put
// items in instead of taking them out.
struct _PACKET_REQUEST_ITEM_STORAGE_SLOT_OUT
{
    int32_t nID = _PACKET_REQUEST_ITEM_STORAGE_SLOT_OUT_ID;
    int32_t nSerial = 0;
    int32_t nCount = 0;

    FIELDS(nID, nSerial, nCount)
};

constexpr int32_t _PACKET_RESPONSE_ITEM_STORAGE_SLOT_OUT_ID = 11066;
struct _PACKET_RESPONSE_ITEM_STORAGE_SLOT_OUT
{
    int32_t nID = _PACKET_RESPONSE_ITEM_STORAGE_SLOT_OUT_ID;
    int32_t nReturnCode = 0;
    Slots<_ITEM_DATA, 250> ItemData;
    Slots<_ITEM_DATA, 250> StorageData;

    FIELDS(nID, nReturnCode, ItemData, StorageData)
};

// ---- Equipment of pets -----------------------------------------------------------------------------------

constexpr int32_t _PACKET_REQUEST_PET_ITEM_EQUIP_ID = 11067;
// Adds nPetID to the usual serial, preset and slot, because the place to equip depends on the pet
// as well.
struct _PACKET_REQUEST_PET_ITEM_EQUIP
{
    int32_t nID = _PACKET_REQUEST_PET_ITEM_EQUIP_ID;
    int32_t nPetID = 0;
    int32_t nSerial = 0;
    int32_t nEquipPreset = 0;
    ePETEQUIPSLOT ePetequipSlot{};

    FIELDS(nID, nPetID, nSerial, nEquipPreset, ePetequipSlot)
};

constexpr int32_t _PACKET_RESPONSE_PET_ITEM_EQUIP_ID = 11068;
// Doesn't echo pet, serial and slot as the player's own equip answer does, but returns the whole
// _PET_DATA, which the receiver can put in place of its old record.
struct _PACKET_RESPONSE_PET_ITEM_EQUIP
{
    int32_t nID = _PACKET_RESPONSE_PET_ITEM_EQUIP_ID;
    int32_t nReturnCode = 0;
    int32_t nEquipPreset = 0;
    _PET_DATA PetData;

    FIELDS(nID, nReturnCode, nEquipPreset, PetData)
};

constexpr int32_t _PACKET_REQUEST_PET_ITEM_UNEQUIP_ID = 11069;
struct _PACKET_REQUEST_PET_ITEM_UNEQUIP
{
    int32_t nID = _PACKET_REQUEST_PET_ITEM_UNEQUIP_ID;
    int32_t nPetID = 0;
    int32_t nSerial = 0;
    int32_t nEquipPreset = 0;
    ePETEQUIPSLOT ePetequipSlot{};

    FIELDS(nID, nPetID, nSerial, nEquipPreset, ePetequipSlot)
};

constexpr int32_t _PACKET_RESPONSE_PET_ITEM_UNEQUIP_ID = 11070;
// Built like 11068, so one routine can apply either answer by taking over PetData.
struct _PACKET_RESPONSE_PET_ITEM_UNEQUIP
{
    int32_t nID = _PACKET_RESPONSE_PET_ITEM_UNEQUIP_ID;
    int32_t nReturnCode = 0;
    int32_t nEquipPreset = 0;
    _PET_DATA PetData;

    FIELDS(nID, nReturnCode, nEquipPreset, PetData)
};

// ---- Couples ---------------------------------------------------------------------------------------------

constexpr int32_t _PACKET_REQUEST_COUPLE_EQUIP_ID = 11071;
// Same pattern as 11001, but with eCOUPLEEQUIPSLOT and a preset of its own, so couple items are
// kept apart from ordinary equipment.
struct _PACKET_REQUEST_COUPLE_EQUIP
{
    int32_t nID = _PACKET_REQUEST_COUPLE_EQUIP_ID;
    int32_t nSerial = 0;
    int32_t nCouplePreset = 0;
    eCOUPLEEQUIPSLOT eCoupleSlot{};

    FIELDS(nID, nSerial, nCouplePreset, eCoupleSlot)
};

constexpr int32_t _PACKET_RESPONSE_COUPLE_EQUIP_ID = 11072;
struct _PACKET_RESPONSE_COUPLE_EQUIP
{
    int32_t nID = _PACKET_RESPONSE_COUPLE_EQUIP_ID;
    int32_t nReturnCode = 0;
    int32_t nSerial = 0;
    int32_t nCouplePreset = 0;
    eCOUPLEEQUIPSLOT eCoupleSlot{};

    FIELDS(nID, nReturnCode, nSerial, nCouplePreset, eCoupleSlot)
};

constexpr int32_t _PACKET_REQUEST_COUPLE_UNEQUIP_ID = 11073;
struct _PACKET_REQUEST_COUPLE_UNEQUIP
{
    int32_t nID = _PACKET_REQUEST_COUPLE_UNEQUIP_ID;
    int32_t nSerial = 0;
    int32_t nCouplePreset = 0;
    eCOUPLEEQUIPSLOT eCoupleSlot{};

    FIELDS(nID, nSerial, nCouplePreset, eCoupleSlot)
};

constexpr int32_t _PACKET_RESPONSE_COUPLE_UNEQUIP_ID = 11074;
struct _PACKET_RESPONSE_COUPLE_UNEQUIP
{
    int32_t nID = _PACKET_RESPONSE_COUPLE_UNEQUIP_ID;
    int32_t nReturnCode = 0;
    int32_t nSerial = 0;
    int32_t nCouplePreset = 0;
    eCOUPLEEQUIPSLOT eCoupleSlot{};

    FIELDS(nID, nReturnCode, nSerial, nCouplePreset, eCoupleSlot)
};

constexpr int32_t _PACKET_REQUEST_COUPLE_BREAKUP_ID = 11075;
// Holds both players as a pair, and nothing in the packet says which index is whose. Sender and
// receiver have to agree on the order or treat both alike.
struct _PACKET_REQUEST_COUPLE_BREAKUP
{
    int32_t nID = _PACKET_REQUEST_COUPLE_BREAKUP_ID;
    std::array<uint32_t, 2> dwPlayerID{};

    FIELDS(nID, dwPlayerID)
};

constexpr int32_t _PACKET_RESPONSE_COUPLE_BREAKUP_ID = 11076;
struct _PACKET_RESPONSE_COUPLE_BREAKUP
{
    int32_t nID = _PACKET_RESPONSE_COUPLE_BREAKUP_ID;
    int32_t nReturnCode = 0;

    FIELDS(nID, nReturnCode)
};

constexpr int32_t _PACKET_SEND_COUPLE_BREAKUP_ID = 11077;
// Has no field besides nID, so the receiver must already know which couple is meant.
struct _PACKET_SEND_COUPLE_BREAKUP
{
    int32_t nID = _PACKET_SEND_COUPLE_BREAKUP_ID;

    FIELDS(nID)
};

constexpr int32_t _PACKET_REQUEST_COUPLE_ALLOW_ID = 11078;
// Uses the same pair of IDs as 11075 and has no field for a refusal, so only nID separates
// agreeing from breaking up.
struct _PACKET_REQUEST_COUPLE_ALLOW
{
    int32_t nID = _PACKET_REQUEST_COUPLE_ALLOW_ID;
    std::array<uint32_t, 2> dwPlayerID{};

    FIELDS(nID, dwPlayerID)
};

constexpr int32_t _PACKET_RESPONSE_COUPLE_ALLOW_ID = 11079;
struct _PACKET_RESPONSE_COUPLE_ALLOW
{
    int32_t nID = _PACKET_RESPONSE_COUPLE_ALLOW_ID;
    int32_t nReturnCode = 0;

    FIELDS(nID, nReturnCode)
};

constexpr int32_t _PACKET_SEND_COUPLE_ALLOW_ID = 11080;
// Like 11077, a bare notice: the number says it all, and details such as the partner's ID have to
// come from elsewhere.
struct _PACKET_SEND_COUPLE_ALLOW
{
    int32_t nID = _PACKET_SEND_COUPLE_ALLOW_ID;

    FIELDS(nID)
};

constexpr int32_t _PACKET_REQUEST_COUPLE_HEART_ID = 11081;
// Here the two people have fields of their own, so their roles are fixed, unlike the array in
// 11075 and 11078.
struct _PACKET_REQUEST_COUPLE_HEART
{
    int32_t nID = _PACKET_REQUEST_COUPLE_HEART_ID;
    uint32_t dwPlayerID = 0;
    uint32_t dwCoupleID = 0;

    FIELDS(nID, dwPlayerID, dwCoupleID)
};

constexpr int32_t _PACKET_RESPONSE_COUPLE_HEART_ID = 11082;
// Returns date and time as two separate integers, so both have to be stored or compared together,
// along with nPoint.
struct _PACKET_RESPONSE_COUPLE_HEART
{
    int32_t nID = _PACKET_RESPONSE_COUPLE_HEART_ID;
    int32_t nReturnCode = 0;
    int32_t nDate = 0;
    int32_t nTime = 0;
    int32_t nPoint = 0;

    FIELDS(nID, nReturnCode, nDate, nTime, nPoint)
};

constexpr int32_t _PACKET_REQUEST_COUPLE_TELEPORT_ID = 11083;
struct _PACKET_REQUEST_COUPLE_TELEPORT
{
    int32_t nID = _PACKET_REQUEST_COUPLE_TELEPORT_ID;
    uint32_t dwCoupleID = 0;

    FIELDS(nID, dwCoupleID)
};

constexpr int32_t _PACKET_RESPONSE_COUPLE_TELEPORT_ID = 11084;
// The request gives only dwCoupleID, so the target position comes from this answer. Pos has no
// initialiser here; look at nReturnCode before moving anyone to it.
struct _PACKET_RESPONSE_COUPLE_TELEPORT
{
    int32_t nID = _PACKET_RESPONSE_COUPLE_TELEPORT_ID;
    int32_t nReturnCode = 0;
    _POS Pos;

    FIELDS(nID, nReturnCode, Pos)
};

/*
 * Defines a request and a reply for each of four stores. A request carries the shop ID with a
 * signature and the purchase text; its reply returns a result code, currencies, buy slots,
 * cooldown times and items. The four pairs have the same fields in the same order and differ only
 * in name and ID, so a change to one pair makes it differ from the rest. Request IDs are odd and
 * the reply takes the next number, as in 11991 and 11992.
 */
#pragma once

// Purchases in the stores of the devices.

#include "engine/Fields.h"
#include "engine/FixedText.h"
#include "net/protocol/Enums.h"
#include "net/protocol/records/Items.h"
#include "net/protocol/records/Values.h"

#include <array>
#include <cstdint>

constexpr int32_t _PACKET_REQUEST_PLAYSTORE_PURCHASE_ID = 11991;
// The text fields take 512 and 5120 bytes however short the text is, so the packet has one fixed
// size.
struct _PACKET_REQUEST_PLAYSTORE_PURCHASE
{
    // The default gives a new object the ID of its type, so a sender need not set it; nID works
    // this way in the other packets too.
    int32_t nID = _PACKET_REQUEST_PLAYSTORE_PURCHASE_ID;
    int32_t nShopID = 0;
    FixedText<512> szSignature;
    FixedText<5120> szPurchaseInfo;

    FIELDS(nID, nShopID, szSignature, szPurchaseInfo)
};

constexpr int32_t _PACKET_RESPONSE_PLAYSTORE_PURCHASE_ID = 11992;
// Eight 4-byte numbers, the buy slots, two 8-byte times and twelve 148-byte items: 32 + 8 + 16 +
// 1776 = 1832 bytes, the size in purchasesPackets.
struct _PACKET_RESPONSE_PLAYSTORE_PURCHASE
{
    int32_t nID = _PACKET_RESPONSE_PLAYSTORE_PURCHASE_ID;
    int32_t nReturnCode = 0;
    int32_t nShopID = 0;
    int32_t nCash = 0;
    int32_t nRuby = 0;
    int32_t nGold = 0;
    int32_t nSocialPoint = 0;
    int32_t nMileage = 0;
    // The length follows the enum, so a larger TOTAL_BUYSLOT lengthens the packet and shifts the
    // fields behind it. The braces zero the entries, which would otherwise start indeterminate.
    std::array<int32_t, +eBUYSLOT::TOTAL_BUYSLOT> nBuySlot{};
    _DATETIME FreeCoolTimePremium;
    _DATETIME FreeCoolTimeSocial;
    _ITEM_DATA ItemData;
    // No count is sent with the eleven items, so a reader has to tell filled entries from empty
    // ones by their content.
    std::array<_ITEM_DATA, 11> ItemDataSequence;

    // A new member has to be named here too, at its place in the order, and its bytes added to the
    // size in purchasesPackets.
    FIELDS(nID, nReturnCode, nShopID, nCash, nRuby, nGold, nSocialPoint, nMileage, nBuySlot, FreeCoolTimePremium,
           FreeCoolTimeSocial, ItemData, ItemDataSequence)
};

constexpr int32_t _PACKET_REQUEST_APPSTORE_PURCHASE_ID = 11993;
struct _PACKET_REQUEST_APPSTORE_PURCHASE
{
    int32_t nID = _PACKET_REQUEST_APPSTORE_PURCHASE_ID;
    int32_t nShopID = 0;
    FixedText<512> szSignature;
    FixedText<5120> szPurchaseInfo;

    FIELDS(nID, nShopID, szSignature, szPurchaseInfo)
};

constexpr int32_t _PACKET_RESPONSE_APPSTORE_PURCHASE_ID = 11994;
struct _PACKET_RESPONSE_APPSTORE_PURCHASE
{
    int32_t nID = _PACKET_RESPONSE_APPSTORE_PURCHASE_ID;
    int32_t nReturnCode = 0;
    int32_t nShopID = 0;
    int32_t nCash = 0;
    int32_t nRuby = 0;
    int32_t nGold = 0;
    int32_t nSocialPoint = 0;
    int32_t nMileage = 0;
    std::array<int32_t, +eBUYSLOT::TOTAL_BUYSLOT> nBuySlot{};
    _DATETIME FreeCoolTimePremium;
    _DATETIME FreeCoolTimeSocial;
    _ITEM_DATA ItemData;
    std::array<_ITEM_DATA, 11> ItemDataSequence;

    FIELDS(nID, nReturnCode, nShopID, nCash, nRuby, nGold, nSocialPoint, nMileage, nBuySlot, FreeCoolTimePremium,
           FreeCoolTimeSocial, ItemData, ItemDataSequence)
};

constexpr int32_t _PACKET_REQUEST_MYCARD_PURCHASE_ID = 11995;
struct _PACKET_REQUEST_MYCARD_PURCHASE
{
    int32_t nID = _PACKET_REQUEST_MYCARD_PURCHASE_ID;
    int32_t nShopID = 0;
    FixedText<512> szSignature;
    FixedText<5120> szPurchaseInfo;

    FIELDS(nID, nShopID, szSignature, szPurchaseInfo)
};

constexpr int32_t _PACKET_RESPONSE_MYCARD_PURCHASE_ID = 11996;
struct _PACKET_RESPONSE_MYCARD_PURCHASE
{
    int32_t nID = _PACKET_RESPONSE_MYCARD_PURCHASE_ID;
    int32_t nReturnCode = 0;
    int32_t nShopID = 0;
    int32_t nCash = 0;
    int32_t nRuby = 0;
    int32_t nGold = 0;
    int32_t nSocialPoint = 0;
    int32_t nMileage = 0;
    std::array<int32_t, +eBUYSLOT::TOTAL_BUYSLOT> nBuySlot{};
    _DATETIME FreeCoolTimePremium;
    _DATETIME FreeCoolTimeSocial;
    _ITEM_DATA ItemData;
    std::array<_ITEM_DATA, 11> ItemDataSequence;

    FIELDS(nID, nReturnCode, nShopID, nCash, nRuby, nGold, nSocialPoint, nMileage, nBuySlot, FreeCoolTimePremium,
           FreeCoolTimeSocial, ItemData, ItemDataSequence)
};

constexpr int32_t _PACKET_REQUEST_QOZSTORE_PURCHASE_ID = 11997; // unused
struct _PACKET_REQUEST_QOZSTORE_PURCHASE
{
    int32_t nID = _PACKET_REQUEST_QOZSTORE_PURCHASE_ID;
    int32_t nShopID = 0;
    FixedText<512> szSignature;
    FixedText<5120> szPurchaseInfo;

    FIELDS(nID, nShopID, szSignature, szPurchaseInfo)
};

constexpr int32_t _PACKET_RESPONSE_QOZSTORE_PURCHASE_ID = 11998; // unused
struct _PACKET_RESPONSE_QOZSTORE_PURCHASE
{
    int32_t nID = _PACKET_RESPONSE_QOZSTORE_PURCHASE_ID;
    int32_t nReturnCode = 0;
    int32_t nShopID = 0;
    int32_t nCash = 0;
    int32_t nRuby = 0;
    int32_t nGold = 0;
    int32_t nSocialPoint = 0;
    int32_t nMileage = 0;
    std::array<int32_t, +eBUYSLOT::TOTAL_BUYSLOT> nBuySlot{};
    _DATETIME FreeCoolTimePremium;
    _DATETIME FreeCoolTimeSocial;
    _ITEM_DATA ItemData;
    std::array<_ITEM_DATA, 11> ItemDataSequence;

    FIELDS(nID, nReturnCode, nShopID, nCash, nRuby, nGold, nSocialPoint, nMileage, nBuySlot, FreeCoolTimePremium,
           FreeCoolTimeSocial, ItemData, ItemDataSequence)
};

#pragma once

#include "engine/DateTime.h"
#include "engine/Fields.h"
#include "engine/Slots.h"
#include "net/protocol/Enums.h"

#include <vector>

struct _ITEM_DATA;
struct _TABLE_ITEM;
struct _USER_DATA;

/// What is offered at the exchange, and what can be.
class ExchangeOffers
{
public:
    /// An offer, as the web API of the game server has it.
    struct AuctionData
    {
        int32_t auctionid = 0;
        eAUCTION_STATE auctionstate{};
        int32_t playerid = 0; // who sells it
        int32_t itemid = 0;
        int32_t sellprice = 0; // of one, in gold
        int32_t sellcount = 0; // so many are left
        int32_t buycount = 0;  // so many have been bought
        int32_t itemtype = 0, faction = 0, wclass = 0, gender = 0, grade = 0;
        int32_t serial = 0;
        std::vector<int32_t> random; // what chance has given it
        DateTime registtime, expiretime, finishtime;

        FIELDS(auctionid, auctionstate, playerid, itemid, sellprice, sellcount, buycount, itemtype, faction,
               (wclass, "class"), gender, grade, serial, random, registtime, expiretime, finishtime)
    };
    using Auctions = std::vector<Held<AuctionData>>;

    /// Only what is as new can be offered, and has no end: a buyer would not see it.
    static bool ConditionAuction(const _ITEM_DATA* itemData);
    /// And only what can be traded, and nobody wears.
    static bool CanOffer(const _USER_DATA& user, const _ITEM_DATA& itemData, const _TABLE_ITEM& row);
};

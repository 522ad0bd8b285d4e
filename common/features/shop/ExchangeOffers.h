#pragma once

#include "engine/DateTime.h"
#include "engine/Fields.h"
#include "engine/Slots.h"
#include "net/protocol/Enums.h"

#include <vector>

struct _ITEM_DATA;
struct _TABLE_ITEM;
struct _USER_DATA;

/// Rules for offers on the exchange (auction house), and the data of an offer.
class ExchangeOffers
{
public:
    /// An offer, as in the web API of the game server.
    struct AuctionData
    {
        int32_t auctionid = 0;
        eAUCTION_STATE auctionstate{};
        int32_t playerid = 0; // seller
        int32_t itemid = 0;
        int32_t sellprice = 0; // price of one item, in gold
        int32_t sellcount = 0; // remaining items
        int32_t buycount = 0;  // sold items
        int32_t itemtype = 0, faction = 0, wclass = 0, gender = 0, grade = 0;
        int32_t serial = 0;
        std::vector<int32_t> random; // random abilities
        DateTime registtime, expiretime, finishtime;

        FIELDS(auctionid, auctionstate, playerid, itemid, sellprice, sellcount, buycount, itemtype, faction,
               (wclass, "class"), gender, grade, serial, random, registtime, expiretime, finishtime)
    };
    using Auctions = std::vector<Held<AuctionData>>;

    /// Whether the item is unlocked, does not expire, and has not been upgraded. Random abilities are allowed, because buyers
    /// see them.
    static bool ConditionAuction(const _ITEM_DATA* itemData);
    /// Whether the player can offer the item: it fulfils ConditionAuction(), is tradable, and is not equipped.
    static bool CanOffer(const _USER_DATA& user, const _ITEM_DATA& itemData, const _TABLE_ITEM& row);
};

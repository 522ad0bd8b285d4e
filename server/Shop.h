#pragma once

#include "engine/DateTime.h"
#include "net/protocol/records/Items.h"
#include "server/Answer.h"

#include <array>
#include <deque>
#include <map>
#include <vector>

struct _TABLE_GUILD_STORE;
struct _TABLE_SHOP;

namespace server
{
class Materials;

/// What the shops know of everybody.
struct ShopBooks
{
    /// Paid for in a phone's store, and delivered. For earlier versions: those without a player were refused.
    struct Order
    {
        std::string id;
        uint32_t player = 0;

        FIELDS(id, player)
    };
    std::vector<Order> orders;               // saved with the players
    std::map<uint32_t, std::string> refused; // the last one of each player

    /// The next items that are drawn, whoever draws. For tests; otherwise chance decides.
    std::deque<int32_t> draws;

    _SALE_SHOP_INFO sale; // the present one, or the next
    struct Told
    {
        int32_t sequence = 0; // changes with each login
        int32_t sale = 0;
    };
    std::map<uint32_t, Told> told; // by player
    double nextUpdate = 0;         // by Time::real()

    static ShopBooks& of(const GameService& service);
    /// The service closes.
    static void close(const GameService& service);
};

/// As the other shops have theirs. What comes into the guild's storage gives the player nothing.
_TABLE_SHOP goodsOf(const _TABLE_GUILD_STORE& goods);

/// What one player buys, and has bought. It stands in its record.
class Shop
{
public:
    explicit Shop(Player& player) : player_(player) {}

    /// What a reply tells of. The rest are balances, or comes by mail.
    struct Goods
    {
        _ITEM_DATA item, bonus;
        std::array<_ITEM_DATA, 11> sequence;
    };
    // These refuse the request when it cannot be.
    /// `choice`: 0 the first price, 1 the second.
    Goods buy(const _TABLE_SHOP& goods, int32_t count, int32_t choice = 0, bool isSale = false);
    /// What has been paid for elsewhere. It only has to find room.
    Goods deliver(const _TABLE_SHOP& goods);
    /// Where purchases are limited, so many more count.
    void remember(const _TABLE_SHOP& goods, int32_t count);
    _ITEM_DATA buyLucky(int32_t shopID);
    /// Others in the place of all the lucky shop's offers.
    void changeOffers();

    /// What periods have ended, and what the lucky shop has now. The player hears of it. To be called now and then.
    void renew();
    /// For everybody, and their sales.
    static void update(GameService& service);

    /// All balances, counts of places and times, changed or not.
    template <class Reply> void tell(Reply& reply) const
    {
        reply.nCash = player_.point(ePOINT::CASH);
        reply.nRuby = player_.point(ePOINT::RUBY);
        reply.nGold = player_.point(ePOINT::GOLD);
        if constexpr (requires { reply.nSocialPoint; }) reply.nSocialPoint = player_.point(ePOINT::SOCIALPOINT);
        if constexpr (requires { reply.nMileage; }) reply.nMileage = player_.point(ePOINT::MILEAGE);
        if constexpr (requires { reply.nArenaPoint; }) reply.nArenaPoint = player_.point(ePOINT::ARENAPOINT);
        if constexpr (requires { reply.nBuySlot; }) reply.nBuySlot = player_.record.nBuySlot;
        if constexpr (requires { reply.FreeCoolTimePremium; }) {
            reply.FreeCoolTimePremium = player_.record.DateTime[+eDATETIME::DATETIME_SHOP_FREE_PREMIUM];
            reply.FreeCoolTimeSocial = player_.record.DateTime[+eDATETIME::DATETIME_SHOP_FREE_SOCIAL];
        }
    }

private:
    void checkOffer(const _TABLE_SHOP& goods, int32_t count) const;
    void checkRoom(const _TABLE_SHOP& goods, int32_t count) const;
    int32_t placesFor(int32_t itemID, int32_t count) const;
    int32_t priceOf(const _TABLE_SHOP& goods, float price, bool isSale) const;
    void pay(const _TABLE_SHOP& goods, eSHOP_PRICE_TYPE type, int32_t itemID, int64_t amount);
    Goods give(const _TABLE_SHOP& goods, int32_t count);
    _ITEM_DATA give(eSHOP_BUY_TYPE type, int32_t value, int32_t count);
    _ITEM_DATA draw(int32_t pack);
    void openPackage(const _TABLE_SHOP& goods, std::array<_ITEM_DATA, 11>& things);
    /// All of it or nothing.
    template <class Function> auto whole(Function function);

    Player& player_;
};
} // namespace server

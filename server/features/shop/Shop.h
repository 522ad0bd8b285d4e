#pragma once

#include "engine/DateTime.h"
#include "net/protocol/records/Items.h"
#include "server/net/Answer.h"

#include <array>
#include <deque>
#include <map>
#include <vector>

struct _TABLE_GUILD_STORE;
struct _TABLE_SHOP;

namespace server
{
class Materials;

/// Shared state of the shops, such as the current sale and the delivered orders.
struct ShopBooks
{
    /// A delivered order of goods that are sold for real money. Earlier versions also saved refused orders, without a player.
    struct Order
    {
        std::string id;
        uint32_t player = 0;

        FIELDS(id, player)
    };
    std::vector<Order> orders;               // saved with the players
    std::map<uint32_t, std::string> refused; // latest one of each player

    /// Items that the next draws return, for tests. Empty: random.
    std::deque<int32_t> draws;

    _SALE_SHOP_INFO sale; // current or next
    struct Told
    {
        int32_t sequence = 0; // changes with each login
        int32_t sale = 0;
    };
    std::map<uint32_t, Told> told; // by player
    double nextUpdate = 0;         // by Time::real()

    static ShopBooks& of(const GameService& service);
    /// Frees the shop data of a service that ends.
    static void close(const GameService& service);
};

/// Converts an entry of the guild shop into an entry of the ordinary shop. If the item is for the guild's storage, the new
/// entry gives the player nothing.
_TABLE_SHOP goodsOf(const _TABLE_GUILD_STORE& goods);

/// Shop operations, such as purchases by a player.
class Shop
{
public:
    explicit Shop(Player& player) : player_(player) {}

    /// Purchased items for the reply to the client. Omits some goods, such as currencies and mailed items.
    struct Goods
    {
        _ITEM_DATA item, bonus;
        std::array<_ITEM_DATA, 11> sequence;
    };
    // These throw Refusal if a condition is not met.
    /// Buys goods. `choice`: 0 for the first price, 1 for the second. `isSale`: with the discount of the current sale.
    Goods buy(const _TABLE_SHOP& goods, int32_t count, int32_t choice = 0, bool isSale = false);
    /// Delivers goods that were paid for elsewhere. Does not check the purchase limits. Throws Refusal if the player cannot
    /// receive the goods, for example with a full inventory.
    Goods deliver(const _TABLE_SHOP& goods);
    /// Counts a purchase towards the purchase limit, if the goods have one.
    void remember(const _TABLE_SHOP& goods, int32_t count);
    _ITEM_DATA buyLucky(int32_t shopID);
    /// Replaces all offers of the lucky shop.
    void changeOffers();

    /// Ends expired purchase limits, and expired waiting times for free goods. Changes the offers of the lucky shop when they
    /// are due. Notifies the player of changes. Call regularly.
    void renew();
    /// Updates the sale, and the purchase limits and shop offers of online players. Call regularly.
    static void update(GameService& service);

    /// Fills in the reply's currencies and, if it has fields for them, the slot counts and the times of the next free goods.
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
    /// Runs `function` as a transaction: if `function` throws, rolls the player's record back and rethrows.
    template <class Function> auto whole(Function function);

    Player& player_;
};
} // namespace server

// Purchases in the shops.

#include "server/features/shop/Shop.h"

#include "net/protocol/Constants.h"
#include "net/protocol/packets/Events.h"
#include "net/protocol/packets/Items.h"
#include "net/protocol/packets/Purchases.h"
#include "server/features/arena/Arenas.h"
#include "server/features/items/Rewards.h"
#include "server/features/quests/Quests.h"
#include "tables/rows/ShopRows.h"

using namespace server;

// Finds the row of a shop ID for the handlers below. An unknown ID throws, so callers use the
// returned reference without a null check.
static const _TABLE_SHOP& goodsOf(const Player& player, int32_t shopID)
{
    const _TABLE_SHOP* const goods = player.service.tables.mTableShop.Find(shopID);
    if (!goods) throw Refusal{ErrorCode::ERROR_INVALID_SHOP_ID};
    return *goods;
}

/// Whether the goods are from the shop of the team arena, which has its own purchase request.
static bool isForArena(const _TABLE_SHOP& goods) { return goods.dwShopGroup == 11; }

// Copies bought items into a reply. The bonus is copied only if the reply type has a field for it,
// so one template serves both purchase handlers that call it.
template <class Reply> static void tell(const Shop::Goods& bought, Reply& reply)
{
    reply.ItemData = bought.item;
    reply.ItemDataSequence = bought.sequence;
    if constexpr (requires { reply.ItemDataBonus; }) reply.ItemDataBonus = bought.bonus;
}

ANSWER(_PACKET_REQUEST_BUY_ITEM, _PACKET_RESPONSE_BUY_ITEM)
{
    const _TABLE_SHOP& goods = goodsOf(player, request.nShopID);
    // Arena goods are refused here because this handler does not compare the player's league with
    // the limit of the goods. The arena handler below does.
    demand(!isForArena(goods));
    Shop shop(player);
    const Gains gains(player);
    tell(shop.buy(goods, request.nCount, request.nPaymentSelect, request.nSaleShop != 0), reply);
    // Must follow buy(), so that the reply shows the currencies that are left after the payment.
    shop.tell(reply);
    reply.nShopID = request.nShopID;
    gains.tellEventPoints();
    // Reached only if buy() did not throw, so a refused purchase does not count for quests.
    Quests(player).count(eQUESTTRIGGER::QUESTTRIGGER_BUY, 0);
}

ANSWER(_PACKET_REQUEST_BUY_ARENA_ITEM, _PACKET_RESPONSE_BUY_ARENA_ITEM)
{
    const _TABLE_SHOP& goods = goodsOf(player, request.nShopID);
    const _ARENA_DATA* const arena = findArenaRecord(player.record, eZONETYPE::ZONETYPE_ARENA_3VS3);
    // A player without a 3vs3 record counts as league 0 and can still buy goods whose limit is 0.
    // With a limit of 3, leagues 3 and above pass. std::cmp_greater_equal compares the numbers
    // correctly even if one side is signed and the other unsigned.
    demand(isForArena(goods) && std::cmp_greater_equal(arena ? arena->nLeague : 0, goods.dwLimitLeagueArena2));
    Shop shop(player);
    // Leaves out the last two arguments of buy(), so arena goods cost their first price, without a
    // sale discount.
    tell(shop.buy(goods, request.nCount), reply);
    shop.tell(reply);
    reply.nShopID = request.nShopID;
    Quests(player).count(eQUESTTRIGGER::QUESTTRIGGER_BUY, 0);
}

// ---- Lucky shop

ANSWER(_PACKET_REQUEST_BUY_LUCKY_SHOP_ITEM, _PACKET_RESPONSE_BUY_LUCKY_SHOP_ITEM)
{
    Shop shop(player);
    reply.ItemData = shop.buyLucky(request.nShopID);
    shop.tell(reply);
    reply.nShopID = request.nShopID;
    Quests(player).count(eQUESTTRIGGER::QUESTTRIGGER_BUY, 0);
}

ANSWER(_PACKET_REQUEST_RESET_LUCKY_SHOP_ITEM, _PACKET_RESPONSE_RESET_LUCKY_SHOP_ITEM)
{
    // Payment comes first: if it throws, the player keeps the present offers.
    player.payFor(Define::RESET_LUCKY_SHOP_ID);
    Shop shop(player);
    shop.changeOffers();
    shop.tell(reply);
    reply.LuckyShopInfo = player.record.LuckyShop.LuckyShopInfo;
}

ANSWER(_PACKET_REQUEST_LUCKY_SHOP_LIST, _PACKET_RESPONSE_LUCKY_SHOP_LIST)
{
    // Replaces offers that are due before they are copied, so the list and its time in the reply
    // belong together.
    Shop(player).renew();
    reply.LuckyShopInfo = player.record.LuckyShop.LuckyShopInfo;
    reply.nResetTime = player.record.LuckyShop.dtSetTime.nTime;
}

// ---- Real money

/// Returns the order id of a store's receipt. Throws Refusal if the signature is invalid, or if the receipt is not for
/// `product` (empty: any).
static std::string orderOf(const std::string& receipt, std::string_view signature, std::string_view product = {})
{
    Json purchase;
    try {
        purchase = Json::parse(receipt);
    } catch (const JsonError&) {
        // Text that is not valid JSON ends in the same refusal as a receipt with wrong contents,
        // so callers handle one kind of error.
        throw Refusal{ErrorCode::ERROR_INVALID_RECEIPT};
    }
    const std::string order = purchase["orderId"].toText();
    const bool isOfProduct = product.empty() || purchase["productId"].toText() == product;
    if (signature != "desktop" || order.empty() || !isOfProduct) throw Refusal{ErrorCode::ERROR_INVALID_RECEIPT};
    return order;
}

WEB_ANSWER(playstore) { orderOf(request["receipt"].toText(), request["signature"].toText()); }

WEB_ANSWER(firstpayment)
{
    const auto player = static_cast<uint32_t>(request["playerid"].toInt());
    // Passes while exactly one delivered order of this player is recorded. With none, or from the
    // second order on, it throws.
    if (std::ranges::count(ShopBooks::of(service).orders, player, &ShopBooks::Order::player) != 1) throw Refusal{0};
}

ANSWER(_PACKET_REQUEST_PLAYSTORE_PURCHASE, _PACKET_RESPONSE_PLAYSTORE_PURCHASE)
{
    const _TABLE_SHOP& goods = goodsOf(player, request.nShopID);
    if (goods.dwPriceType != static_cast<uint32_t>(eSHOP_PRICE_TYPE::SHOP_PRICE_TYPE_MONEY))
        throw Refusal{ErrorCode::ERROR_INVALID_SHOP_ID};
    const std::string order = orderOf(request.szPurchaseInfo.str(), request.szSignature.str(), goods.GetProductID());
    ShopBooks& books = ShopBooks::of(player.service);
    auto& orders = books.orders;
    // Creates an empty entry for a player without a refused order. It cannot match below, because
    // orderOf() never returns an empty id.
    std::string& refused = books.refused[player.record.dwPlayerID];
    Shop shop(player);
    // An order is new if it was neither delivered to anyone nor is the last one refused to this
    // player. Other orders take the branch below, so a repeated request does not deliver twice.
    if (std::ranges::find(orders, order, &ShopBooks::Order::id) == orders.end() && refused != order) {
        if (!player.service.options.sellsForMoney) {
            refused = order; // the client repeats it until the order counts as finished
            throw Refusal{ErrorCode::ERROR_STORE_CLOSED};
        }
        // Copied before deliver() changes the record, since the copy must show the state without
        // the goods if saving fails.
        const auto before = std::make_unique<const _USER_DATA>(player.record);
        tell(shop.deliver(goods), reply);
        // Recorded after the delivery: if deliver() throws, for example because of a full
        // inventory, the order stays unknown and the client can send it again.
        orders.push_back({order, player.record.dwPlayerID});
        try {
            player.service.save(true); // rolls back both on failure
        } catch (...) {
            // Removes the order that was just added. Together with the restored record, this lets
            // a later request with the same receipt deliver the goods.
            orders.pop_back();
            player.record = *before;
            throw;
        }
    } else {
        // Tells the client that the order is already finished. Nothing is delivered, but the bag
        // and the shop data are sent again, in case the client missed the first reply.
        reply.nReturnCode = 2;
        player.tellBag();
        player.send(_PACKET_BROADCAST_SHOP_UPDATE{.ShopData = player.record.ShopData});
    }
    shop.tell(reply);
    reply.nShopID = request.nShopID;
}

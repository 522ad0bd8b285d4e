// What players buy.

#include "net/protocol/packets/Items.h"
#include "server/Answer.h"
#include "tables/rows/ShopRows.h"

using namespace server;

ANSWER(_PACKET_REQUEST_BUY_ITEM, _PACKET_RESPONSE_BUY_ITEM)
{
    const _TABLE_SHOP* const goods = player.service.tables.mTableShop.Find(request.nShopID);
    if (!goods || request.nCount < 1 || request.nCount > 999) throw Refusal{ErrorCode::ERROR_CONDITION};
    // Computed in 64 bits: a unit price of 3,000,000 times 999 is 2,997,000,000, which does not
    // fit into 32.
    const int64_t price = static_cast<int64_t>(goods->fPriceValue) * request.nCount;
    const auto count = static_cast<int32_t>(goods->dwValueCount) * request.nCount;
    const ePOINT currency = currencyOf(*goods);
    // pay() takes 32 bits. A larger price is capped, since a plain conversion could turn it
    // negative.
    const auto pay = [&] { player.pay(currency, static_cast<int32_t>(std::min<int64_t>(price, INT32_MAX))); };
    auto& places = player.record.nBuySlot;
    switch (goods->dwBuyType) {
    case eSHOP_BUY_TYPE::SHOP_BUY_TYPE_ITEM: {
        // Checked before the items are handed out, as payment comes after give(). If give()
        // throws, nothing has been paid.
        if (player.point(currency) < price) pay(); // refuses
        reply.ItemData = player.give(static_cast<int32_t>(goods->dwBuyValue), count);
        pay();
        break;
    }
    case eSHOP_BUY_TYPE::SHOP_BUY_TYPE_SLOT: {
        constexpr int32_t most = 250;
        int32_t& opened = places.at(goods->dwBuyValue);
        // Reaching the limit is allowed: 240 opened places and 10 more pass, 11 more do not.
        if (opened + count > most) throw Refusal{ErrorCode::ERROR_CONDITION};
        // Paid before the places are opened, so a refused payment leaves their number as it was.
        pay();
        opened += count;
        break;
    }
    default: throw Refusal{ErrorCode::ERROR_CONDITION};
    }
    reply.nShopID = request.nShopID;
    reply.nCash = player.point(ePOINT::CASH);
    reply.nRuby = player.point(ePOINT::RUBY);
    reply.nGold = player.point(ePOINT::GOLD);
    reply.nSocialPoint = player.point(ePOINT::SOCIALPOINT);
    reply.nMileage = player.point(ePOINT::MILEAGE);
    reply.nBuySlot = places;
}

/*
 * Gives access to the shared exchange and settles what sellers gain from it: rankings in their
 * record, and gold not yet claimed.
 */
#include "server/features/shop/Exchange.h"

#include "net/protocol/records/User.h"
#include "server/GameService.h"
#include "server/SharedState.h"

using namespace server;

Exchange& Exchange::of(const GameService& service) { return service.sharedState->exchange; }

void server::rememberSale(Player& seller, const Offer& offer)
{
    // An unsold offer must not raise the trade count.
    if (offer.sold == 0) return;
    _HONOR_DATA& honor = seller.record.HonorData;
    honor.nMaxtradeprice = std::max(honor.nMaxtradeprice, offer.price);
    ++honor.nTradecount;
}

std::optional<int32_t> server::goldWithEarnings(const Player& seller, const Offer& offer)
{
    const int32_t gold = seller.record.nPoint[+ePOINT::GOLD];
    const int32_t earned =
        offer.price * (offer.sold - offer.paid); // cannot overflow: the request that offers items checks it
    // Subtracts because the sum itself could overflow `int32_t`.
    return gold > INT32_MAX - earned ? std::nullopt : std::optional(gold + earned);
}

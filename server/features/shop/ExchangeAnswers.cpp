// The exchange, where players sell items to each other.

#include "features/shop/ExchangeOffers.h"
#include "net/protocol/Constants.h"
#include "net/protocol/packets/Auction.h"
#include "net/protocol/records/User.h"
#include "server/features/shop/Exchange.h"
#include "server/net/Answer.h"
#include "server/SharedState.h"
#include "tables/rows/ItemRows.h"

using namespace server;
using enum eAUCTION_STATE;

namespace
{
// The order of the checks matters: a closed offer is finished even with no items left, and a
// sold-out offer waits for its gold even after its expiry. An offer expires at the exact moment
// `expiry`, not after it.
eAUCTION_STATE stateOf(const Offer& offer, DateTime now)
{
    if (offer.end != DateTime()) return eAUCTION_STATE_FINISH;
    if (offer.item.nCount == 0) return eAUCTION_STATE_TAKE_MONEY;
    return offer.expiry <= now ? eAUCTION_STATE_EXPIRE : eAUCTION_STATE_REGIST;
}

/// Returns the state of an offer for its seller: TAKE_MONEY while there is unclaimed gold, even if items are left.
eAUCTION_STATE ownStateOf(const Offer& offer, DateTime now)
{
    // With 10 pieces offered, 4 sold and none paid, the seller sees TAKE_MONEY while buyers still
    // see the offer as active through stateOf().
    return offer.end == DateTime() && offer.sold > offer.paid ? eAUCTION_STATE_TAKE_MONEY : stateOf(offer, now);
}

/// Returns the player's own offer with this `id`. If there is none, throws Refusal with the code `refusal`.
Offer& ownOffer(const Player& player, int32_t id, int32_t refusal)
{
    for (Offer& offer : Exchange::of(player.service).offers)
        if (offer.id == id && offer.seller == player.record.dwPlayerID) return offer;
    throw Refusal{refusal};
}

/// Adds items from the exchange to the player's inventory. Returns the stack in the inventory.
_ITEM_DATA handOver(Player& player, _ITEM_DATA pieces, int32_t count)
{
    // give() adds the pieces first; the count of the stack it returns then shows whether that
    // stack existed before.
    _ITEM_DATA& there = player.give(pieces.nItemID, count);
    if (there.nCount > count) return there; // added to an existing stack
    // A new stack takes over all details of the offered item, such as its random abilities, but
    // keeps the serial that the inventory has just assigned.
    pieces.nSerial = there.nSerial;
    pieces.nCount = count;
    return there = pieces;
}

/// Returns the seller's gold including the offer's unclaimed earnings. Throws Refusal if the sum exceeds the limit.
int32_t goldAfterSale(const Player& seller, const Offer& offer)
{
    const std::optional<int32_t> gold = goldWithEarnings(seller, offer);
    if (!gold) throw Refusal{ErrorCode::ERROR_MAX_GOLD};
    return *gold;
}

/// Closes an offer: gives the seller the remaining items and any unclaimed gold.
_ITEM_DATA takeBack(Player& player, int32_t id, int32_t refusal)
{
    Offer& offer = ownOffer(player, id, refusal);
    // A sold-out offer has nothing to return; its gold is claimed with the separate request for
    // money.
    if (offer.end != DateTime() || offer.item.nCount == 0) throw Refusal{refusal};
    // Calculated before any change, so a refusal because of the gold limit leaves the items in the
    // offer.
    const int32_t gold = goldAfterSale(player, offer);
    const _ITEM_DATA rest = handOver(player, offer.item, offer.item.nCount);
    player.point(ePOINT::GOLD) = gold;
    player.tellCurrencies();
    offer.item.nCount = 0;
    // From here on the offer counts as finished, so neither takeBack() nor the request for money
    // pays out its gold again, although `paid` stays as it was.
    offer.end = player.service.now();
    // Compares with the parameter `id` and not with `offer`, because erasing moves the elements to
    // which that reference points. `offer` must not be used afterwards.
    if (offer.sold == 0) // no sale to keep
        std::erase_if(Exchange::of(player.service).offers, [&](const Offer& other) { return other.id == id; });
    return rest;
}

// Converts offers to the JSON of the client. `state` selects the view: stateOf() for buyers,
// ownStateOf() for the seller. Offers whose item has no table row are left out.
Json describe(GameService& service, const std::vector<const Offer*>& offers,
              eAUCTION_STATE (*state)(const Offer&, DateTime now))
{
    Json list = Json::array();
    for (const Offer* offer : offers) {
        const _TABLE_ITEM* row = service.tables.mTableItem.Find(offer->item.nItemID);
        if (!row) continue;
        Json entry = toJson(ExchangeOffers::AuctionData{
            .auctionid = offer->id,
            .auctionstate = state(*offer, service.now()),
            .playerid = static_cast<int32_t>(offer->seller),
            .itemid = offer->item.nItemID,
            .sellprice = offer->price,
            .sellcount = offer->item.nCount,
            .buycount = offer->sold,
            .itemtype = +row->dwItemType,
            .faction = static_cast<int32_t>(row->dwReqjeongsa),
            .wclass = static_cast<int32_t>(row->dwReqClass),
            .gender = static_cast<int32_t>(row->dwgender),
            .grade = static_cast<int32_t>(row->dwGrade),
            .serial = offer->item.nSerial,
            .random = {offer->item.nRandomAbility.begin(), offer->item.nRandomAbility.end()}});
        // Unset times are omitted, so an open offer has no finish time.
        for (const auto& [name, time] : {std::pair("registtime", offer->begin), std::pair("expiretime", offer->expiry),
                                         std::pair("finishtime", offer->end)})
            if (time != DateTime()) entry.set(name, time.text("yyyy-MM-ddTHH:mm:ss"));
        list.add(entry);
    }
    return Json::object({{"auction", list}});
}

/// Returns active offers that match the filters of the request, in the requested order, up to the requested number.
std::vector<const Offer*> search(GameService& service, const Json& request)
{
    // Filters for a class or a faction include items for all.
    const auto fits = [&](const char* name, uint32_t value, bool isForAll) {
        const int64_t wanted = request[name].toInt();
        // A wanted value of 0 switches the filter off. Class 2 matches items for class 2 and, as
        // `isForAll` is set, those with class 0; grade 2 matches grade 2 alone.
        return wanted == 0 || wanted == value || (isForAll && value == 0);
    };
    // Points into the exchange's own list, which must not change until the answer has been
    // written.
    std::vector<const Offer*> found;
    for (const Offer& offer : Exchange::of(service).offers) {
        const _TABLE_ITEM* row = service.tables.mTableItem.Find(offer.item.nItemID);
        // Admits only offers that can be bought now: not closed, not sold out and not expired.
        if (row && stateOf(offer, service.now()) == eAUCTION_STATE_REGIST &&
            fits("itemtype", static_cast<uint32_t>(+row->dwItemType), false) &&
            fits("faction", row->dwReqjeongsa, true) && fits("class", row->dwReqClass, true) &&
            fits("grade", row->dwGrade, false))
            found.push_back(&offer);
    }
    using enum eAUCTION_ORDER_TYPE;
    // The stable sort leaves offers with equal keys in the order of the exchange, which is also
    // the order for unknown order types.
    const auto sort = [&](auto order, auto value) { std::ranges::stable_sort(found, order, value); };
    switch (static_cast<eAUCTION_ORDER_TYPE>(request["ordertype"].toInt())) {
    case eAUCTION_ORDER_TYPE_LOWPRICE: sort(std::less(), &Offer::price); break;
    case eAUCTION_ORDER_TYPE_HIGHPRICE: sort(std::greater(), &Offer::price); break;
    case eAUCTION_ORDER_TYPE_REGIST_DATE: sort(std::greater(), &Offer::begin); break;
    case eAUCTION_ORDER_TYPE_EXPIRE_DATA: sort(std::less(), &Offer::expiry); break;
    case eAUCTION_ORDER_TYPE_NONE: break;
    }
    constexpr int64_t mostRows = 100; // the number that clients request
    // A negative number of rows becomes 0 and a large one 100. The minimum keeps resize() from
    // adding null pointers: 30 offers found and 100 requested give 30.
    found.resize(
        std::min(found.size(), static_cast<size_t>(std::clamp<int64_t>(request["rowcount"].toInt(), 0, mostRows))));
    return found;
}
} // namespace

WEB_ANSWER(auction) { reply.set("data", describe(service, search(service, request), stateOf)); }

WEB_ANSWER(auctionlog)
{
    // Any state other than 0 requests closed offers; 0 requests the open ones, including those
    // that are expired or sold out.
    const bool hasEnded = request["auctionstate"].toInt() != 0;
    std::vector<const Offer*> own;
    for (const Offer& offer : Exchange::of(service).offers)
        if (offer.seller == request["playerid"].toInt() && (offer.end != DateTime()) == hasEnded) own.push_back(&offer);
    std::ranges::reverse(own); // the latest first
    reply.set("data", describe(service, own, ownStateOf));
}

ANSWER(_PACKET_REQUEST_REGIST_AUCTION_ITEM, _PACKET_RESPONSE_REGIST_AUCTION_ITEM)
{
    constexpr int32_t days = 1, priceTooHigh = -609;
    _ITEM_DATA& item = player.item(request.nSerial);
    if (!ExchangeOffers::CanOffer(player.record, item, player.rowOf(item)) || request.nCount < 1 ||
        request.nSellPrice < 1)
        throw Refusal{ErrorCode::ERROR_INVALID_AUCTION_REGIST};
    // Keeps the price of the whole offer within `int32_t`, on which later multiplications rely.
    // For 3 pieces the highest price is 715827882 each. The count is at least 1 here, so the
    // division is valid.
    if (request.nSellPrice > INT32_MAX / request.nCount) throw Refusal{priceTooHigh};
    Exchange& exchange = Exchange::of(player.service);
    // Expired and sold-out offers also use up the seller's limit until they are closed.
    const auto own = std::ranges::count_if(exchange.offers, [&](const Offer& offer) {
        return offer.seller == player.record.dwPlayerID && offer.end == DateTime();
    });
    if (own >= Define::MAX_REGIST_AUCTION_ITEM) throw Refusal{ErrorCode::ERROR_AUCTION_REGIST_FAIL};
    constexpr ptrdiff_t remembered = 100;
    // Applies only to this seller's closed offers. rememberSale() moves the sales of a dropped
    // offer to the seller's record, so that the rankings still count them.
    keepLast(
        remembered, exchange.offers,
        [&](const Offer& offer) { return offer.seller == player.record.dwPlayerID && offer.end != DateTime(); },
        [&](const Offer& offer) { rememberSale(player, offer); });
    // Both copies are made before take() changes the player's item. One becomes the offered part,
    // the other the reply: offering 4 of 10 gives 4 and 6.
    _ITEM_DATA pieces = item, rest = item;
    player.take(item, request.nCount, "offered");
    pieces.nCount = request.nCount;
    rest.nCount -= request.nCount;
    // One timestamp serves both fields, so that the offer runs for exactly the set time.
    const DateTime now = player.service.now();
    // The counter is stored with the exchange and goes up for each offer, so a new offer does not
    // take the id of a deleted one.
    exchange.offers.push_back({.id = ++exchange.lastOffer,
                               .seller = player.record.dwPlayerID,
                               .item = pieces,
                               .price = request.nSellPrice,
                               .begin = now,
                               .expiry = now + TimeSpan::days(days)});
    reply.RegistItem = rest;
}

ANSWER(_PACKET_REQUEST_BUY_AUCTION_ITEM, _PACKET_RESPONSE_BUY_AUCTION_ITEM)
{
    auto& offers = Exchange::of(player.service).offers;
    const auto offer = std::ranges::find(offers, request.nAuctionID, &Offer::id);
    if (offer == offers.end() || stateOf(*offer, player.service.now()) != eAUCTION_STATE_REGIST || request.nCount < 1 ||
        request.nCount > offer->item.nCount)
        throw Refusal{ErrorCode::ERROR_INVALID_BUY_AUCTION_ITEM};
    // Cannot overflow: the count is at most what is left of the offer, and the whole offer passed
    // the check when it was registered.
    const int32_t price = offer->price * request.nCount;
    // Checked before handOver(), so that no items change hands without enough gold.
    if (player.point(ePOINT::GOLD) < price) throw Refusal{ErrorCode::ERROR_NEED_GOLD};
    reply.BuyItemData = handOver(player, offer->item, request.nCount);
    player.pay(ePOINT::GOLD, price);
    player.tellCurrencies();
    // Pieces only move from the remaining count to `sold`: 10 and 0 become 6 and 4. The seller is
    // not paid here but claims the difference between `sold` and `paid` later.
    offer->item.nCount -= request.nCount;
    offer->sold += request.nCount;
}

// Both requests accept active and expired offers, since the seller's list may be outdated.
ANSWER(_PACKET_REQUEST_CANCLE_AUCTION_ITEM, _PACKET_RESPONSE_CANCLE_AUCTION_ITEM)
{
    reply.CancleItemData = takeBack(player, request.nAuctionID, ErrorCode::ERROR_INVALID_CANCLE_AUCTION_ITEM);
}

ANSWER(_PACKET_REQUEST_TAKE_AUCTION_ITEM, _PACKET_RESPONSE_TAKE_AUCTION_ITEM)
{
    // Works exactly like the cancellation above, apart from the error code.
    reply.TakeItemData = takeBack(player, request.nAuctionID, ErrorCode::ERROR_INVALID_TAKE_AUCTION_ITEM);
}

ANSWER(_PACKET_REQUEST_TAKE_AUCTION_MONEY, _PACKET_RESPONSE_TAKE_AUCTION_MONEY)
{
    constexpr int32_t refusal = ErrorCode::ERROR_INVALID_TAKE_AUCTION_MONEY;
    Offer& offer = ownOffer(player, request.nAuctionID, refusal);
    if (ownStateOf(offer, player.service.now()) != eAUCTION_STATE_TAKE_MONEY) throw Refusal{refusal};
    // Must come before `paid` is updated, because the amount is calculated from the pieces sold
    // but not yet paid.
    player.point(ePOINT::GOLD) = goldAfterSale(player, offer);
    player.tellCurrencies();
    // Later sales raise `sold` above `paid` again: after 4 paid pieces and 2 more sales, the next
    // claim covers 2.
    offer.paid = offer.sold;
    // An offer with items left stays open, so the seller can claim gold between sales.
    if (offer.item.nCount == 0) offer.end = player.service.now();
}

ANSWER(_PACKET_REQUEST_DELETE_AUCTION_LOG, _PACKET_RESPONSE_DELETE_AUCTION_LOG)
{
    constexpr int32_t refusal = ErrorCode::ERROR_INVALID_CHANGE_AUCTION_LOG_DELETE;
    const Offer& offer = ownOffer(player, request.nAuctionID, refusal);
    // An open offer may still hold items or gold, so it has to be closed before its entry can be
    // deleted.
    if (offer.end == DateTime()) throw Refusal{refusal};
    // Has to happen before the erasure, which ends the life of `offer` and removes its sales from
    // the rankings' search through the exchange.
    rememberSale(player, offer);
    std::erase_if(Exchange::of(player.service).offers,
                  [&](const Offer& other) { return other.id == request.nAuctionID; });
}

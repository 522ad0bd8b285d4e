#pragma once

#include "engine/DateTime.h"
#include "net/protocol/records/Items.h"

#include <optional>
#include <vector>

namespace server
{
class GameService;
class Player;

/// An offer on the exchange, open or closed.
struct Offer
{
    int32_t id = 0;
    uint32_t seller = 0;
    _ITEM_DATA item;             // with the remaining count
    int32_t price = 0, sold = 0; // price of one; number sold
    int32_t paid = 0;            // number sold whose gold the seller has received
    DateTime begin, expiry;
    DateTime end; // when the seller closed the offer; unset: still open

    FIELDS(id, seller, item, price, sold, paid, begin, expiry, end)
};

/// Market on which players sell items to each other, with its open and closed offers.
struct Exchange
{
    std::vector<Offer> offers;
    int32_t lastOffer = 0;

    static Exchange& of(const GameService& service);

    FIELDS(offers, lastOffer)
};

/// Records the sales of an offer for the rankings, before the offer is deleted.
void rememberSale(Player& seller, const Offer& offer);

/// Returns the seller's gold including the unclaimed earnings of the offer. Empty if it exceeds the limit.
std::optional<int32_t> goldWithEarnings(const Player& seller, const Offer& offer);
} // namespace server

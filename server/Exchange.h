#pragma once

#include "engine/DateTime.h"
#include "net/protocol/records/Items.h"

#include <optional>
#include <vector>

namespace server
{
class GameService;
class Player;

/// What a player offers to all others. It goes on while he is away.
struct Offer
{
    int32_t id = 0;
    uint32_t seller = 0;
    _ITEM_DATA item;             // as many as are left
    int32_t price = 0, sold = 0; // of one; so many
    int32_t paid = 0;            // of these, the seller has the gold
    DateTime begin, expiry;
    DateTime end; // when the seller has taken what was left to take; none: he has not

    FIELDS(id, seller, item, price, sold, paid, begin, expiry, end)
};

/// All offers of a service. They are saved with its players.
struct Exchange
{
    std::vector<Offer> offers;
    int32_t lastOffer = 0;

    static Exchange& of(const GameService& service);

    FIELDS(offers, lastOffer)
};

/// Before an offer of his is forgotten: what was sold of it stays in the rankings.
void rememberSale(Player& seller, const Offer& offer);

/// What the seller has, together with what waits for him there; none when that is more than a purse holds.
std::optional<int32_t> goldWithEarnings(const Player& seller, const Offer& offer);
} // namespace server

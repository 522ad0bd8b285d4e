#pragma once

#include "net/protocol/records/User.h"
#include "player/Dates.h"
#include "player/User.h"

/// What every purchase changes of the player: his balances, his places in the bag, and when the next gifts are due.
/// Each reply has some of it.
template <class Reply> void takeBalances(const Reply& reply)
{
    auto& points = user().nPoint;
    points[+ePOINT::CASH] = reply.nCash;
    points[+ePOINT::RUBY] = reply.nRuby;
    points[+ePOINT::GOLD] = reply.nGold;
    if constexpr (requires { reply.nSocialPoint; }) points[+ePOINT::SOCIALPOINT] = reply.nSocialPoint;
    if constexpr (requires { reply.nMileage; }) points[+ePOINT::MILEAGE] = reply.nMileage;
    if constexpr (requires { reply.nArenaPoint; }) points[+ePOINT::ARENAPOINT] = reply.nArenaPoint;
    if constexpr (requires { reply.nBuySlot; }) user().nBuySlot = reply.nBuySlot;
    if constexpr (requires { reply.FreeCoolTimePremium; }) {
        GetDateTime(user(), eDATETIME::DATETIME_SHOP_FREE_PREMIUM, reply.FreeCoolTimePremium);
        GetDateTime(user(), eDATETIME::DATETIME_SHOP_FREE_SOCIAL, reply.FreeCoolTimeSocial);
    }
}

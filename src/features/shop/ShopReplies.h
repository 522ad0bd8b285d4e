#pragma once

#include "net/protocol/records/User.h"
#include "player/Dates.h"
#include "player/User.h"

/// Updates the player's balances from the reply to a purchase. Also updates the bought inventory and storage slots, and the
/// cooldowns of free goods, if the reply contains them.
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

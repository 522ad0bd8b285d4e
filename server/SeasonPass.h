#pragma once

#include "net/protocol/records/Items.h"

struct _TABLE_SEASONPASS;

namespace server
{
class Player;

/// What a player has of the present season: the rewards that he has taken, and what he has bought.
class SeasonPass
{
public:
    explicit SeasonPass(Player& player) : player_(player) {}

    /// A new season begins from nothing, once he has all of the old one. To be called now and then.
    void renew();
    /// What goods of the shop are for: 1 the pass, 2 the royal bounty. Refuses what he has already.
    void buy(int32_t what);
    /// Gives the reward of a step. Refuses the request when it cannot be.
    _REWARD_DATA take(int32_t step, bool premium);
    /// What so many points of a quest of the season become.
    int32_t withBounty(int32_t count) const;

private:
    int32_t season() const; // 0: none
    /// He has reached this step, and has not taken its reward.
    bool isDue(const _TABLE_SEASONPASS& step, bool premium) const;
    int32_t& mark(const _TABLE_SEASONPASS& step, bool premium) const; // 1: taken

    Player& player_;
};
} // namespace server

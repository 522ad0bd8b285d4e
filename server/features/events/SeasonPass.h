#pragma once

#include "net/protocol/records/Items.h"

struct _TABLE_SEASONPASS;

namespace server
{
class Player;

/// A player's season pass: claimed rewards and purchases of the current season.
class SeasonPass
{
public:
    explicit SeasonPass(Player& player) : player_(player) {}

    /// If the season has changed, gives the player the rewards that were earned but not claimed, and resets the season pass.
    /// Call regularly.
    void renew();
    /// Activates a purchased extra of the season pass. `what`: 1 for the premium pass, 2 for the royal bounty. Throws Refusal
    /// if the player already has it.
    void buy(int32_t what);
    /// Gives the reward of a step. Throws Refusal if it is not due.
    _REWARD_DATA take(int32_t step, bool premium);
    /// Returns the season points for a quest whose reward is `count`, including the royal bounty if the player has it.
    int32_t withBounty(int32_t count) const;

private:
    int32_t season() const; // 0: none
    /// Whether the player has earned the free or `premium` reward of the step, and not claimed it yet.
    bool isDue(const _TABLE_SEASONPASS& step, bool premium) const;
    int32_t& mark(const _TABLE_SEASONPASS& step, bool premium) const; // 1: claimed

    Player& player_;
};
} // namespace server

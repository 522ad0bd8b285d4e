#pragma once

#include "net/protocol/records/User.h"

struct _TABLE_Achieve;

namespace server
{
class Player;

/// Progress of a player's achievements, stored in the player record: the current step of each chain. Conditions are numbered as
/// in eQUESTTRIGGER.
///
///     Achievements(player).check();
class Achievements
{
public:
    explicit Achievements(Player& player) : player_(player) {}

    /// Adds missing chains of achievements to the player record. Call before the player enters the world.
    void renew();

    // ---- Progress
    void count(eQUESTTRIGGER what, int32_t value, int32_t times = 1);
    /// Updates the conditions that are measured instead of counted, such as level and equipment.
    void check();

    // ---- Requests of the player. They throw Refusal if a condition is not met.
    /// Gives the reward. Returns the next step of the chain, if any.
    _ACHIEVE_DATA reward(int32_t achievement);
    /// Gives the daily reward of the achievement grade. Returns the time from which the next one is available.
    _DATETIME rewardDaily();

private:
    bool waitsForGift() const;
    void reach(_ACHIEVE_DATA& achievement, const _TABLE_Achieve& row, int32_t count);
    /// Returns the progress of the step `next`, which follows `row`. Keeps `count` if both steps have the same condition.
    _ACHIEVE_DATA follow(const _TABLE_Achieve& row, const _TABLE_Achieve& next, int32_t count) const;
    void addPoints(int32_t points);
    void earnTitles(int32_t group);

    Player& player_;
};
} // namespace server

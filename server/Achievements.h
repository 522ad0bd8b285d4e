#pragma once

#include "net/protocol/records/User.h"

struct _TABLE_Achieve;

namespace server
{
class Player;

/// What happens to a player's achievements. They stand in its record: of each chain the step that it is at. What an
/// achievement asks for has the number of an eQUESTTRIGGER.
///
///     Achievements(player).check();
class Achievements
{
public:
    explicit Achievements(Player& player) : player_(player) {}

    /// It gets those that are new. To be called before it plays.
    void renew();

    // ---- Something that achievements may ask for
    void count(eQUESTTRIGGER what, int32_t value, int32_t times = 1);
    /// What is not counted: its level, and what it wears.
    void check();

    // ---- What the player wishes. These refuse the request when it cannot be.
    /// Gives the reward. Returns the step that follows, if any.
    _ACHIEVE_DATA reward(int32_t achievement);
    /// The gift of the day for its grade. Returns from when on there is another one.
    _DATETIME rewardDaily();

private:
    bool waitsForGift() const;
    void reach(_ACHIEVE_DATA& achievement, const _TABLE_Achieve& row, int32_t count);
    /// The next step, with what the one before it has counted if both ask for the same.
    _ACHIEVE_DATA follow(const _TABLE_Achieve& row, const _TABLE_Achieve& next, int32_t count) const;
    void addPoints(int32_t points);
    void earnTitles(int32_t group);

    Player& player_;
};
} // namespace server

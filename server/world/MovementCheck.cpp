/*
 * Checks moves against a time account for each player. An accepted move advances `until` by
 * distance over speed, and a move that would put it too far ahead of the clock is rejected. The
 * rejected target stays in `goal`, so that confirmPosition() can try it again later.
 */
#include "server/world/MovementCheck.h"

#include "engine/Time.h"
#include "server/player/Player.h"

#include <algorithm>
#include <cmath>

namespace server
{
constexpr double longestPause = 10; // seconds of network delay that players can catch up

void MovementCheck::enter(const Player& player)
{
    Way& way = ways_[player.record.dwPlayerID];
    // The maximum keeps time that is already used up, so a teleport does not refund it. The
    // assignment also clears `goal`.
    way = {std::max(way.until, Time::real() - longestPause)};
}

bool MovementCheck::tryMove(Player& player, const _VECTOR3& to)
{
    constexpr double late = 1; // seconds
    constexpr float aside = 3; // metres
    const _VECTOR3& from = player.record.Pos.vPos;
    // 10 % tolerance, so that delayed players catch up while moving.
    const double speed = 1.1 * std::max(player.record.fAbility[+eABILITY::RUN_SPEED], 1.0f), now = Time::real();
    Way& way = ways_[player.record.dwPlayerID];
    const float distance = std::max(std::hypot(to.x - from.x, to.z - from.z), std::abs(to.y - from.y));
    const double arrives = way.until + distance / speed;
    way.goal = to;
    // With a run speed of 5, `speed` is 5.5. If `until` equals `now`, 10 metres take 1.82 seconds,
    // more than the 1.55 allowed, and are rejected.
    if (!(arrives <= now + late + aside / speed)) return false; // false for NaN, too
    way = {std::max(arrives, now - longestPause)};
    player.record.Pos.vPos = to;
    return true;
}

void MovementCheck::confirmPosition(Player& player)
{
    Way& way = ways_[player.record.dwPlayerID];
    // Passes a copy, because tryMove() resets `goal` before it reads `to` for the last time.
    if (way.goal)
        tryMove(player, _VECTOR3(*way.goal));
    else
        way.until = std::max(way.until, Time::real() - longestPause);
}
} // namespace server

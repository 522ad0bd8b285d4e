#pragma once

#include "engine/Time.h"

#include <algorithm>
#include <cstdint>

namespace server
{
/// Rate limiter (throttling) for one kind of action.
class RateLimiter
{
public:
    /// Whether another action is permitted now. Counts the action if so. Permits one action in `interval` seconds on average,
    /// and up to `burst` actions at once.
    bool allow(double interval, int32_t burst)
    {
        const double now = Time::real(), begin = std::max(now, until_);
        if (begin > now + interval * (burst - 0.5)) return false;
        until_ = begin + interval;
        return true;
    }
    /// Whether earlier actions no longer count, so that the limiter can be deleted.
    bool isIdle() const { return until_ < Time::real(); }

private:
    double until_ = 0; // when the counted actions would end at one per interval, by Time::real()
};
} // namespace server

#pragma once

#include "engine/DateTime.h"

namespace server
{
/// Whether a period that ends at `end` is still running. False if `end` is more than `atMost` plus one hour ahead, as after a
/// wrong clock setting.
inline bool goesOn(DateTime now, DateTime end, TimeSpan atMost)
{
    constexpr TimeSpan summerTime =
        TimeSpan::hours(1); // earlier versions set their clock back at the end of summer time
    return now < end && end <= now + atMost + summerTime;
}
} // namespace server

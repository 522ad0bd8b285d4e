#pragma once

#include "engine/DateTime.h"

namespace server
{
/// Whether a period that ends at `end` and lasts at most `atMost` is still running. False if `end` is further ahead: such dates
/// were saved with a wrong clock or after the command /time.
inline bool goesOn(DateTime now, DateTime end, TimeSpan atMost)
{
    constexpr TimeSpan summerTime =
        TimeSpan::hours(1); // earlier versions set their clock back at the end of summer time
    return now < end && end <= now + atMost + summerTime;
}
} // namespace server

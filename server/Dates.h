#pragma once

#include "engine/DateTime.h"

namespace server
{
/// Whether something goes on until then that takes so long at most. A date further ahead was saved by a clock that was
/// ahead, or after the command /time, and counts as past: nobody waits for months.
inline bool goesOn(DateTime now, DateTime end, TimeSpan atMost)
{
    constexpr TimeSpan summerTime = TimeSpan::hours(1); // For earlier versions: their clock went back at its end
    return now < end && end <= now + atMost + summerTime;
}
} // namespace server

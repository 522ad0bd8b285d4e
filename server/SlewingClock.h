#pragma once

#include "engine/DateTime.h"

namespace server
{
/// Clock for durations and times of day: UTC plus an offset that slews towards the device's time zone, as NTP slews a clock.
/// When summer time begins or the machine moves to another zone, running effects keep their length, and the clock never
/// goes back.
class SlewingClock
{
public:
    /// Starts with the offset of the device's time zone.
    SlewingClock();
    DateTime now() const;
    /// Returns the offset from UTC.
    TimeSpan offset() const;
    /// Follows the device's time zone: by 10 minutes per hour while `isInUse`, otherwise as fast as time passes.
    void update(bool isInUse);
    /// Continues with a saved offset, and catches up for the time since `lastUse`, in UTC.
    void resume(TimeSpan offset, DateTime lastUse);

private:
    TimeSpan offsetAt(DateTime utc) const;

    DateTime updated_; // in UTC, like all dates here
    TimeSpan zone_;    // the device's distance to UTC
    TimeSpan offset_;  // at `updated_`
    int64_t slowness_ = 1;
};
} // namespace server

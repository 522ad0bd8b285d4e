#pragma once

#include "engine/DateTime.h"

namespace server
{
/// Clock for durations and times of day: UTC plus an offset. The offset follows the device's time zone gradually, as NTP slews
/// a clock, so that the clock does not jump when summer time begins or ends.
class SlewingClock
{
public:
    /// Starts with the offset of the device's time zone.
    SlewingClock();
    DateTime now() const;
    /// Returns the offset from UTC.
    TimeSpan offset() const;
    /// Moves the offset towards that of the device's time zone: by at most 10 minutes per hour while `isInUse`, otherwise by at
    /// most an hour per hour. Call regularly.
    void update(bool isInUse);
    /// Continues with a saved offset, which then follows the device's time zone as if the clock had run since `lastUse` (in
    /// UTC).
    void resume(TimeSpan offset, DateTime lastUse);

private:
    TimeSpan offsetAt(DateTime utc) const;

    DateTime updated_; // in UTC, like all dates here
    TimeSpan zone_;    // the device's distance to UTC
    TimeSpan offset_;  // at `updated_`
    int64_t slowness_ = 1;
};
} // namespace server

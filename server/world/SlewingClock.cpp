/*
 * Moves offset_ towards zone_ at a limited rate: reading the clock computes the current offset
 * without storing it, and update() makes it the new starting point.
 */
#include "server/world/SlewingClock.h"

#include "engine/Time.h"

#include <algorithm>

namespace server
{
SlewingClock::SlewingClock() : updated_(Time::utcNow()), zone_(updated_.toLocal() - updated_), offset_(zone_) {}

DateTime SlewingClock::now() const
{
    const DateTime utc = Time::utcNow();
    return utc + offsetAt(utc);
}

TimeSpan SlewingClock::offset() const { return offsetAt(Time::utcNow()); }

TimeSpan SlewingClock::offsetAt(DateTime utc) const
{
    // With slowness_ at 6, 60 minutes since updated_ allow a change of 10. If UTC was set back,
    // the offset stays put.
    const int64_t longest = std::max<int64_t>((utc - updated_).ticks, 0) / slowness_;
    return offset_ + TimeSpan{std::clamp((zone_ - offset_).ticks, -longest, longest)};
}

void SlewingClock::update(bool isInUse)
{
    const DateTime utc = Time::utcNow();
    // Must come first, as offsetAt() reads the three fields assigned below.
    offset_ = offsetAt(utc);
    updated_ = utc;
    zone_ = utc.toLocal() - utc;
    slowness_ = isInUse ? 6 : 1;
}

void SlewingClock::resume(TimeSpan offset, DateTime lastUse)
{
    offset_ = offset;
    updated_ = lastUse;
    slowness_ = 1;
}
} // namespace server

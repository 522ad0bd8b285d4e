/*
 * Keeps the offset between server and device time and computes the current time once per frame, so
 * repeated calls agree; `set` and `forget` discard the cached value.
 */
#include "player/ServerClock.h"

#include "engine/Time.h"

namespace
{
constinit TimeSpan gap;
constinit DateTime nowInFrame;
constinit uint64_t frame = ~0ull;
} // namespace

void ServerClock::set(DateTime now)
{
    gap = now - Time::utcNow();
    frame = ~0ull; // discards the value cached for this frame
}

void ServerClock::forget()
{
    gap = {};
    frame = ~0ull;
}

DateTime ServerClock::now()
{
    if (frame != Time::frame()) {
        nowInFrame = Time::utcNow() + gap;
        frame = Time::frame();
    }
    return nowInFrame;
}

#pragma once

#include "engine/DateTime.h"

#include <cstdint>

/// The engine's clocks. Game time advances with the frames and stands still while the game is paused; real time
/// runs on. A test sets the frame step: then all of them, the wall clock too, advance by it and by nothing else.
class Time
{
public:
    static double game();     // seconds since the start, at the start of this frame
    static double real();     // seconds since the start, now
    static float step();      // game seconds since the last frame
    static float realStep();  // real seconds since the last frame
    static uint64_t frame();  // the number of this frame
    static DateTime utcNow(); // the device's clock
    static DateTime now();    // the same in the device's time zone

    static float scale();
    static void setScale(float scale); // 0 pauses the game, 1 is normal

    /// From now on each frame lasts this many seconds, however long it takes.
    static void setFrameStep(double seconds);
    /// There is a frame step.
    static bool isSimulated();
    /// With a frame step set: moves the clocks on without a frame.
    static void advance(double seconds);
    /// The date at which the device's clock stands now.
    static void setUtcNow(DateTime now);

    /// Called by the engine at the start of each frame.
    static void beginFrame();
};

#pragma once

#include "engine/DateTime.h"

#include <cstdint>

/// The engine's clocks. Game time advances with the frames and stops while the game is paused; real time runs on. A frame step
/// replaces them by simulated clocks, for example in tests.
class Time
{
public:
    static double game();     // seconds since the start, at the start of this frame
    static double real();     // seconds since the start, now
    static float step();      // game seconds since the last frame
    static float realStep();  // real seconds since the last frame
    static uint64_t frame();  // the number of this frame
    static DateTime utcNow(); // the device's clock, in UTC
    static DateTime now();    // the device's clock, in its time zone

    static float scale();
    static void setScale(float scale); // 0 pauses the game, 1 is normal

    /// Makes each frame last this long in simulated time, whatever its real duration.
    static void setFrameStep(double seconds);
    /// Whether a frame step is set.
    static bool isSimulated();
    /// Advances the simulated clocks without a frame.
    static void advance(double seconds);
    /// Sets the wall clock.
    static void setUtcNow(DateTime now);

    /// Advances the clocks and the frame number. The engine calls this function at the start of each frame.
    static void beginFrame();
};

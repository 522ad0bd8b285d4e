#pragma once

#include "engine/DateTime.h"

#include <cstdint>

/// The engine's clocks. Game time advances once per frame, and stops while the game is paused; real time runs on. Tests can
/// replace these clocks by simulated ones: see setFrameStep().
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

    /// Simulates the clocks: each frame lasts `seconds`, whatever its real duration. 0 returns to the real clocks.
    static void setFrameStep(double seconds);
    /// Whether the clocks are simulated: see setFrameStep().
    static bool isSimulated();
    /// Advances simulated time by `seconds`. Game time does not change before the next frame.
    static void advance(double seconds);
    /// Sets the engine's wall clock, which utcNow() and now() return. The device's clock does not change.
    static void setUtcNow(DateTime now);

    /// Advances game time and the frame number. The engine calls this function at the start of each frame.
    static void beginFrame();
};

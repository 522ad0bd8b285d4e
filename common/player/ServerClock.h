#pragma once

#include "engine/DateTime.h"

/// Clock synchronisation: estimates the server's time, in the server's time zone, by adding an offset to the device's UTC time.
class ServerClock
{
public:
    static void set(DateTime now);
    /// Resets the clock to the device's UTC time.
    static void forget();
    /// Returns the server's time, cached for the current frame.
    static DateTime now();
};

#pragma once

#include "engine/DateTime.h"

/// Clock synchronisation: the server's clock, in the server's time zone, as the device's clock in UTC plus an offset.
class ServerClock
{
public:
    static void set(DateTime now);
    /// Resets the offset to 0, until another server sends its time.
    static void forget();
    /// Returns the server's time, which is constant within a frame.
    static DateTime now();
};

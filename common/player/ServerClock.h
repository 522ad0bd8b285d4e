#pragma once

#include "engine/DateTime.h"

/// Clock synchronisation: the server's clock in UTC, as the device's clock plus an offset.
class ServerClock
{
public:
    static void set(DateTime now);
    /// Resets the offset, until the next server sends its time.
    static void forget();
    /// Returns the time, which is constant within a frame.
    static DateTime now();
};

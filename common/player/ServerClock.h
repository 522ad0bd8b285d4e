#pragma once

#include "engine/DateTime.h"

/// The server's clock: the device's, and how far it is off. In UTC, which nobody puts forward for the summer.
class ServerClock
{
public:
    static void set(DateTime now);
    /// The same during a whole frame.
    static DateTime now();
};

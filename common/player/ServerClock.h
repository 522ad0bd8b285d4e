#pragma once

#include "engine/DateTime.h"

/// The server's clock: the device's, and how far it is off. In UTC, which nobody puts forward for the summer.
class ServerClock
{
public:
    static void set(DateTime now);
    /// It is the device's again, until the next server tells it.
    static void forget();
    /// The same during a whole frame.
    static DateTime now();
};

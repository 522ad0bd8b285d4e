#pragma once

#include <cstdint>

/// How the phone itself is doing.
class DeviceStatus
{
public:
    enum class Battery : int32_t { Unknown, Charging, Discharging, NotCharging, Full };
    enum class Network : int32_t { None, Mobile, Local };

    static Battery battery();
    /// From 0 to 1.
    static float batteryLevel();
    static Network network();
};

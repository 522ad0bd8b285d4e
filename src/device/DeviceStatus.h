#pragma once

#include <cstdint>

/// Battery and network status of the device.
class DeviceStatus
{
public:
    enum class Battery : int32_t { Unknown, Charging, Discharging, NotCharging, Full };
    enum class Network : int32_t { None, Mobile, Local };

    static Battery battery();
    /// Returns the battery charge from 0 to 1; 1 if unknown.
    static float batteryLevel();
    static Network network();
};

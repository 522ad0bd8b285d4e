#pragma once

#include <string>
#include <string_view>

/// The number of a device: the key of a guest, another one for each host.
struct DeviceNumber
{
    static constexpr size_t length = 32;
    /// For earlier versions: what the number for this host begins with. It tells a host where this device has played with
    /// `number`, as they did everywhere, that it is the same one. Others learn nothing from it, and `number` does not tell
    /// the rest.
    static std::string markOf(std::string_view number, const std::string& address);
};

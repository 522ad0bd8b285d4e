#pragma once

#include <string>
#include <string_view>

/// Device number: the credential of a guest account, different for each host.
struct DeviceNumber
{
    static constexpr size_t length = 32;
    /// Returns the first half of the device number for the host at `address`. It is a hash of `number`, the device number that
    /// earlier versions used for all hosts. A host that knows `number` can thereby recognise the device.
    static std::string markOf(std::string_view number, const std::string& address);
};

#pragma once

#include <string>
#include <string_view>

/// Device number: the credential of a guest account.
struct DeviceNumber
{
    static constexpr size_t length = 32;
    /// Returns the first half of a new device number for the host at `address`: a hash of `number`, an older number of the
    /// device. A host that knows the older number can thereby recognise the device.
    static std::string markOf(std::string_view number, const std::string& address);
};

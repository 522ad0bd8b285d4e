#pragma once

#include <string>
#include <string_view>

/// Device number: the credential of a guest account. Clients create a separate one for each host.
struct DeviceNumber
{
    static constexpr size_t length = 32;
    /// Returns the first half of a new device number for the host at `address`: a hash of `address` and `number`, an older
    /// number of the device. Earlier versions used one number for all hosts. A host that knows `number` can recognise the
    /// device by the hash; other hosts cannot derive `number` from it.
    static std::string markOf(std::string_view number, const std::string& address);
};

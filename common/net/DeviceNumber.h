#pragma once

#include <string>
#include <string_view>

/// Device number: the credential of a guest account. Clients create a separate one for each host.
struct DeviceNumber
{
    static constexpr size_t length = 32;
    /// Migration from versions that used one device number for all hosts. Returns the first half of the new number for the host
    /// at `address`: a hash of the address and of `number`, the old device number. A host that knows the old number can
    /// recognise the device by the hash; other hosts cannot derive the old number from it.
    static std::string markOf(std::string_view number, const std::string& address);
};

#pragma once

#include <string>
#include <string_view>

/// Device number: the credential of a guest account, different for each host.
struct DeviceNumber
{
    static constexpr size_t length = 32;
    /// Compatibility with earlier versions, which used one number for all hosts. Returns the first half of the number for this
    /// host, which is derived from the old `number`: a host that knows `number` recognises the device. Other hosts learn
    /// nothing from it, and `number` does not reveal the second half.
    static std::string markOf(std::string_view number, const std::string& address);
};

#pragma once

#include <cstddef>

/// Device number: the credential of a guest account. Clients create a separate one for each host.
struct DeviceNumber
{
    static constexpr size_t length = 32;
};

#pragma once

#include <string>

/// Version of the app.
struct CurrentBundleVersion
{
    inline static const std::string version = "1.0.52";
};

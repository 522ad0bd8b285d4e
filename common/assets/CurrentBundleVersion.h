#pragma once

#include <string>

/// Which version of the app this is.
struct CurrentBundleVersion
{
    inline static const std::string version = "1.0.52";
};

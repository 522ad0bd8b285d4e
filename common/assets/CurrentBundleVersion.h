#pragma once

#include <string>

/// Compatibility version of client and content, not the version of a release. Do not raise it: earlier clients refuse a host
/// with a higher version, and the download page that they open does not exist.
struct CurrentBundleVersion
{
    inline static const std::string version = "1.0.52";
};

#pragma once

#include <string>

/// Compatibility version of client and content, not the version of a release. Do not raise it: a host with a higher number
/// locks out all earlier clients, whose only button leads to a page that does not exist.
struct CurrentBundleVersion
{
    inline static const std::string version = "1.0.52";
};

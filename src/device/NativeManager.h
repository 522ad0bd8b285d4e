#pragma once

#include "engine/Unbuilt.h"

#include <string>

/// The bridge to the phone's own side.
class NativeManager
{
public:
    static void showDialog(const std::string&, const std::string&, const std::string&, const std::string&, bool,
                           Callback<void(const std::string&)> listener)
    {
        UNBUILT(listener);
    }
};

#pragma once

#include "engine/Unbuilt.h"

#include <string>

/// Boxes with a message and buttons, one after the other.
class MessageBox
{
public:
    static void Set(const std::string&, Callback<void(bool)> ret = {}) { UNBUILT(ret); }
};

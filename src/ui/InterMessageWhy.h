#pragma once

#include "engine/Unbuilt.h"

#include <string>

/// The window that tells why something did not happen, and shows notices.
class InterMessageWhy
{
public:
    static void SetMessage(const std::string&, const std::string&, int, Action onClose = {}) { UNBUILT(onClose); }
};

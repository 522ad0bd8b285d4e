#pragma once

#include "engine/Unbuilt.h"
#include "ui/NGUIBehaviour.h"

#include <string>

/// The toast.
class InterMessage : public NGUIBehaviour
{
public:
    /// For so many seconds.
    static void Set(const std::string& message, float delay, bool deco) { UNBUILT(); }
};

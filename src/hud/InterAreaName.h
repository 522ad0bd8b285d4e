#pragma once

#include "engine/Unbuilt.h"
#include "ui/NGUIBehaviour.h"

#include <string>

/// The name of the area, across the screen.
class InterAreaName : public NGUIBehaviour
{
public:
    void OnStart(const std::string& text, float delay) { UNBUILT(); }
    void DelayStart(const std::string& text, float time) { UNBUILT(); }
};

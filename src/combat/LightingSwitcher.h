#pragma once

#include "engine/Component.h"
#include "engine/Unbuilt.h"

#include <string>

/// Lights a scene in another way than it was made with.
class LightingSwitcher : public Component
{
public:
    void SetData(const std::string& path) { UNBUILT(); }
};

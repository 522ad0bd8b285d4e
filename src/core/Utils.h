#pragma once

#include "engine/Ref.h"

#include <string_view>

class GameObject;

/// Small helpers that everything uses.
class Utils
{
public:
    /// The active object of this name, or a new one at the root of the scene.
    static Ref<GameObject> FindOrCreate(std::string_view name);
};

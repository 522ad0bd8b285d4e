#pragma once

#include "core/MonoSingleton.h"
#include "engine/Unbuilt.h"

/// The texts over the heads of all that stands in the zone.
class UICanvas : public MonoSingleton<UICanvas>
{
public:
    /// Unless it is there already.
    static void LoadUICanvas() { UNBUILT(); }
};

#pragma once

#include "engine/Component.h"
#include "engine/Unbuilt.h"

/// The name over somebody's head, and all that is beside it.
class UIEntityInfo : public Component
{
public:
    void UpdateHP(int32_t hp) { UNBUILT(); }
    void UpdateNameColor() { UNBUILT(); }
    /// He has attacked players.
    void UpdatePvp(bool show) { UNBUILT(); }
};

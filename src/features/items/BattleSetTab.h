#pragma once

#include "engine/Callback.h"
#include "engine/Layout.h"
#include "engine/Unbuilt.h"

/// Chooses one of the three presets.
class BattleSetTab : public Component
{
public:
    Callback<void(int32_t)> onSetPreset;
    /// Tells it, if the preset has changed.
    void UpdateDeckData() { UNBUILT(); }
};

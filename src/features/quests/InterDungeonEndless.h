#pragma once

#include "engine/Unbuilt.h"
#include "ui/NGUIBehaviour.h"

/// The endless dungeon.
class InterDungeonEndless : public NGUIBehaviour
{
public:
    void UpdateData() { UNBUILT(); }
    /// How many sweeps are left today.
    static int32_t EnableDungeonClear(bool getCurrentDungeon) { UNBUILT(); }
};

#pragma once

#include "engine/Callback.h"
#include "engine/Unbuilt.h"
#include "ui/NGUIBehaviour.h"

/// The shop of effects.
class InterShopEffect : public NGUIBehaviour
{
public:
    void UpdateData() { UNBUILT(); }
    void UpdatEquipEffect() { UNBUILT(); }
    /// Whether something new is in it.
    static void CheckBadgePath(Callback<void(bool)> actionResult) { UNBUILT(actionResult); }
};

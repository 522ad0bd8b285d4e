#pragma once

#include "engine/Callback.h"
#include "engine/Unbuilt.h"
#include "ui/NGUIBehaviour.h"

/// The adventures of the pets.
class InterPetExplore : public NGUIBehaviour
{
public:
    void UpdatePetExplore() { UNBUILT(); }
    /// Whether something new is in it.
    static void CheckBadgePath(Callback<void(bool)> actionResult) { UNBUILT(actionResult); }
};

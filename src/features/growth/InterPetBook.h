#pragma once

#include "engine/Callback.h"
#include "engine/Unbuilt.h"
#include "ui/NGUIBehaviour.h"

/// The pets.
class InterPetBook : public NGUIBehaviour
{
public:
    void UpdateData() { UNBUILT(); }
    /// Whether something new is in it.
    static void CheckBadgePath(Callback<void(bool)> actionResult) { UNBUILT(actionResult); }
};

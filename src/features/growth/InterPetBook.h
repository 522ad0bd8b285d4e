#pragma once

#include "engine/Callback.h"
#include "engine/Unbuilt.h"
#include "features/growth/UIPet.h"
#include "ui/NGUIBehaviour.h"

/// The pets.
class InterPetBook : public NGUIBehaviour
{
public:
    Opt<UIPet> uiPet;
    void UpdateData() { UNBUILT(); }
    /// Opens it at a tab: 1 for pets, 2 for mounts.
    void OnTabOutSide(int32_t tabNum) { UNBUILT(); }
    /// Whether something new is in it.
    static void CheckBadgePath(Callback<void(bool)> actionResult) { UNBUILT(actionResult); }
};

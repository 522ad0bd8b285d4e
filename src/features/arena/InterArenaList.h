#pragma once

#include "engine/Unbuilt.h"
#include "net/protocol/Enums.h"
#include "ui/NGUIBehaviour.h"

/// The arenas.
class InterArenaList : public NGUIBehaviour
{
public:
    /// Whether something new is in it.
    static void CheckBadgePath(Callback<void(bool)> actionResult) { UNBUILT(actionResult); }
    void OpenArenaUI(eZONETYPE arenaType) { UNBUILT(); }
};

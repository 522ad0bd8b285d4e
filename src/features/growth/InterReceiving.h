#pragma once

#include "engine/Unbuilt.h"
#include "ui/NGUIBehaviour.h"

/// Growing to the next grade.
class InterReceiving : public NGUIBehaviour
{
public:
    void UpdateReceiving() { UNBUILT(); }
    /// Whether something new is in it.
    static void CheckBadgePath(Callback<void(bool)> actionResult) { UNBUILT(actionResult); }
};

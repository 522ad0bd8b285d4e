#pragma once

#include "engine/Callback.h"
#include "engine/Unbuilt.h"
#include "ui/NGUIBehaviour.h"

/// The collection of equipment.
class InterItemBook : public NGUIBehaviour
{
public:
    /// Whether something new is in it.
    static void CheckBadgePath(Callback<void(bool)> actionResult) { UNBUILT(actionResult); }
};

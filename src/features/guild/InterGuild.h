#pragma once

#include "engine/Unbuilt.h"
#include "ui/NGUIBehaviour.h"

/// The guild.
class InterGuild : public NGUIBehaviour
{
public:
    /// Whether something new is in it.
    static void CheckBadgePath(Callback<void(bool)> actionResult) { UNBUILT(actionResult); }
};

#pragma once

#include "engine/Callback.h"
#include "engine/Unbuilt.h"
#include "ui/NGUIBehaviour.h"

/// The dungeons.
class InterDungeonList : public NGUIBehaviour
{
public:
    /// Whether something new is in it.
    static void CheckBadgePath(Callback<void(bool)> actionResult) { UNBUILT(actionResult); }
    /// In a new zone: takes note of what kind it is.
    static void CheckDungeonUI();
    /// Asks whether to leave the dungeon or the guild's town, and does it.
    static void ExitDungeonMessageBox();
};

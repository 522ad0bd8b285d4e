#pragma once

#include "engine/Unbuilt.h"
#include "ui/NGUIBehaviour.h"

/// The buttons that open the windows of the field.
class InterMainMenu : public NGUIBehaviour
{
public:
    /// The way out of a dungeon shows only there.
    void SetEnableDungeonExit() { UNBUILT(); }
    void CheckActivity() { UNBUILT(); }
};

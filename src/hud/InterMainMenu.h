#pragma once

#include "engine/ui/Button.h"
#include "engine/Unbuilt.h"
#include "ui/NGUIBehaviour.h"

#include <array>

/// The buttons that open the windows of the field.
class InterMainMenu : public NGUIBehaviour
{
public:
    std::array<Ref<Button>, 11> uiButtons; // the second one opens the bag

    /// The way out of a dungeon shows only there.
    void SetEnableDungeonExit() { UNBUILT(); }
    void CheckActivity() { UNBUILT(); }
};

#pragma once

#include "engine/ui/Label.h"

/// Counts the seconds until the player is back on his feet.
class UIArenaMessageRevival : public Component
{
public:
    Ref<Label> labelRevival;
    int32_t timeToRevival = 5;

    /// `ret` runs at the end, also when the fight ends earlier.
    Task CountToRevive(Action ret);

    LAYOUT_FIELDS(labelRevival, timeToRevival)
};

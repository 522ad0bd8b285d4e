#pragma once

#include "engine/ui/Label.h"

/// Countdown until the character respawns.
class UIArenaMessageRevival : public Component
{
public:
    Ref<Label> labelRevival;
    int32_t timeToRevival = 5;

    /// `ret` runs at the end, also if the match ends earlier.
    Task CountToRevive(Action ret);

    LAYOUT_FIELDS(labelRevival, timeToRevival)
};

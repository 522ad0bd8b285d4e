#pragma once

#include "engine/ui/Label.h"

/// Countdown until the character respawns.
class UIArenaMessageRevival : public Component
{
public:
    Ref<Label> labelRevival;
    int32_t timeToRevival = 5;

    /// Counts down, and then runs `ret`. The end of the match shortens the countdown, but `ret` still runs.
    Task CountToRevive(Action ret);

    LAYOUT_FIELDS(labelRevival, timeToRevival)
};

#pragma once

#include "engine/DateTime.h"
#include "engine/ui/Label.h"

/// Countdown to the closing time of a dungeon with a schedule.
class UIDungeonOpenTimer : public Component
{
public:
    Ref<Label> labelTime;

    /// Shows the remaining time; negative values count as 0.
    void SetTime(TimeSpan span);
    void SetTime(int32_t seconds) { SetTime(TimeSpan::seconds(seconds)); }

    LAYOUT_FIELDS(labelTime)
};
LAYOUT_COMPILED_ONCE(UIDungeonOpenTimer)

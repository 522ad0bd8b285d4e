#pragma once

#include "engine/DateTime.h"
#include "engine/ui/Label.h"

/// Label with a remaining time, such as the time left in a dungeon.
class UIDungeonTimer : public Component
{
public:
    Ref<Label> labelTime;

    /// Shows minutes and seconds; negative values count as 0.
    void SetTime(int32_t seconds);
    /// Shows days, hours, minutes and seconds, without leading units that are 0.
    void SetTime(TimeSpan span);

    LAYOUT_FIELDS(labelTime)
};
LAYOUT_COMPILED_ONCE(UIDungeonTimer)

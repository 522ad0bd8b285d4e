#pragma once

#include "engine/DateTime.h"
#include "engine/ui/Label.h"

/// How long a dungeon still lasts.
class UIDungeonTimer : public Component
{
public:
    Ref<Label> labelTime;

    /// In minutes and seconds; nothing less than none.
    void SetTime(int32_t seconds);
    /// In days, hours, minutes and seconds.
    void SetTime(TimeSpan span);

    LAYOUT_FIELDS(labelTime)
};
LAYOUT_COMPILED_ONCE(UIDungeonTimer)

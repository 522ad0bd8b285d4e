#pragma once

#include "engine/DateTime.h"
#include "engine/ui/Label.h"

/// When a dungeon with opening hours closes.
class UIDungeonOpenTimer : public Component
{
public:
    Ref<Label> labelTime;

    /// From now; nothing less than none.
    void SetTime(TimeSpan span);
    void SetTime(int32_t seconds) { SetTime(TimeSpan::seconds(seconds)); }

    LAYOUT_FIELDS(labelTime)
};
LAYOUT_COMPILED_ONCE(UIDungeonOpenTimer)

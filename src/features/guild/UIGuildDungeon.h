#pragma once

#include "features/guild/NotThereYet.h"
#include "ui/UIInternalBase.h"

/// The guild dungeon.
class UIGuildDungeon : public UIInternalBase
{
public:
    inline static int32_t nOpenState = 0;
    inline static int32_t nOpenClock = 0; // when it closes, or opens next, in seconds of the day

    void OnOpen() override { SayNotThereYet(); }
};

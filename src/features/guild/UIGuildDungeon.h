#pragma once

#include "engine/Component.h"

/// The guild dungeon.
class UIGuildDungeon : public Component
{
public:
    inline static int32_t nOpenState = 0;
    inline static int32_t nOpenClock = 0; // when it closes, or opens next, in seconds of the day
};

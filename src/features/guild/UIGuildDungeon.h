#pragma once

#include "engine/Component.h"

/// The guild dungeon.
class UIGuildDungeon : public Component
{
public:
    inline static int32_t nOpenState = 0;
};

#pragma once

#include "world/EntityPlayer.h"

/// The own character as windows show it.
class EntityUIChar : public EntityPlayer
{
public:
    bool bEffectSkip = false; // what it wears changes without effects
};

#pragma once

#include "world/EntityPlayer.h"

/// The own character as windows show it.
class EntityUIChar : public EntityPlayer
{
};

#pragma once

#include "world/Entity.h"

/// Everybody but players and their companions: people, monsters, scenery.
class EntityNpc : public Entity
{
};

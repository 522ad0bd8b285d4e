#pragma once

#include "engine/Ref.h"

class Entity;

/// Returns the nearest gatherable object of this kind, or null. Prefers those that no other player is gathering.
Ref<Entity> FindHerb(int32_t kind);

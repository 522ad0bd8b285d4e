#pragma once

#include "engine/Ref.h"

class Entity;

/// Returns the nearest gatherable object of this kind, or null. Prefers objects that no other player is likely to take.
Ref<Entity> FindHerb(int32_t kind);

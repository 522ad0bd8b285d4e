#pragma once

#include "engine/Ref.h"

class Entity;

/// The nearest one of this kind that the player can gather, or none. What others are at already is left to them, as with
/// prey.
Ref<Entity> FindHerb(int32_t kind);

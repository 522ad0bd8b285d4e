#pragma once

#include "engine/Unbuilt.h"
#include "ui/NGUIBehaviour.h"

class Entity;

/// Whom the player has selected.
class InterTarget : public NGUIBehaviour
{
public:
    void SetEntity(const Ref<Entity>& entity) { UNBUILT(); }
    /// The auras of this one, if it is the one that shows.
    void UpdateBuffData(const Ref<Entity>& en) { UNBUILT(); }
};

#pragma once

#include "engine/Component.h"
#include "engine/Unbuilt.h"

class BoxCollider;

/// Stands in the way of the other factions.
class TriggerObstacle : public Component
{
public:
    void Init(int32_t classifyforce, const Ref<BoxCollider>& collider) { UNBUILT(); }
};

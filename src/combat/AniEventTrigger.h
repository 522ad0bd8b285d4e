#pragma once

#include "engine/Component.h"
#include "engine/Unbuilt.h"

class Entity;

/// Hears of the events in a model's animations.
class AniEventTrigger : public Component
{
public:
    void SetOwner(const Ref<Entity>& owner, bool bTool) { UNBUILT(); }
};

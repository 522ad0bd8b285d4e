#pragma once

#include "engine/Component.h"
#include "engine/Unbuilt.h"

class Entity;

/// The texts over somebody's head.
class UIEntityText : public Component
{
public:
    void SetEntity(const Ref<Entity>& entity) { UNBUILT(); }
};

#pragma once

#include "engine/Component.h"
#include "engine/GameObject.h"
#include "engine/Unbuilt.h"

/// A light that shows the way.
class CompTriggerBeacon : public Component
{
public:
    static void CreateBeacon(const Ref<GameObject>& transform) { UNBUILT(); }
};

#pragma once

#include "engine/Component.h"
#include "engine/Unbuilt.h"

/// Who stands here can gather something.
class CompTriggerCollect : public Component
{
public:
    void SetEntity(int32_t id) { UNBUILT(); }
};

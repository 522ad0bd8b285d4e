#pragma once

#include "core/SingletonBase.h"
#include "engine/Unbuilt.h"

/// Snow, petals and leaves.
class ParticleFallingManager : public SingletonBase<ParticleFallingManager>
{
public:
    void Set() { UNBUILT(); }
};

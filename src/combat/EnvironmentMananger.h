#pragma once

#include "core/SingletonBase.h"
#include "engine/Unbuilt.h"

/// Fog and colours of the zone, which can change from place to place.
class EnvironmentMananger : public SingletonBase<EnvironmentMananger>
{
public:
    void LoadMapInfo(int32_t zoneid) { UNBUILT(); }
    /// That of the place where the own character is; `isStart`: at once.
    void ProcessFog(bool isStart) { UNBUILT(); }
};

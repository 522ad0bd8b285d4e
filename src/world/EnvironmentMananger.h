#pragma once

#include "core/SingletonBase.h"
#include "engine/Math.h"
#include "engine/Slots.h"
#include "engine/Task.h"

class Picture;

/// Fog that changes with the place. A picture of the zone, with a pixel for each square metre, divides it into regions by
/// its red; the environment table says how the air is in each. 0 is no region: the fog stays as it was.
class EnvironmentMananger : public SingletonBase<EnvironmentMananger>
{
public:
    void LoadMapInfo(int32_t zoneid);
    /// That of the place where the own character is; `isStart`: at once.
    void ProcessFog(bool isStart);

private:
    struct LinearFogData
    {
        Color color;
        float start = 0, end = 0;
    };

    uint8_t RegionAt(const Vec3& place) const;
    Task ChangeFog(float duration);

    Held<Picture> texMapInfo; // none: the fog is everywhere the same
    uint8_t region_ = 0;      // the last one that the own character came into
    LinearFogData src, dest;
    TaskHandle changing_;
};

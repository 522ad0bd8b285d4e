#pragma once

#include "core/SingletonBase.h"
#include "engine/Math.h"
#include "engine/Slots.h"
#include "engine/Task.h"

class Picture;

/// Fog by region. A map image of the zone, with a pixel for each square metre, has the region in its red channel; the
/// environment table has the fog of each region. Region 0: the fog does not change.
class EnvironmentMananger : public SingletonBase<EnvironmentMananger>
{
public:
    void LoadMapInfo(int32_t zoneid);
    /// Changes the fog to that of the character's region. `isStart`: immediately, without a transition.
    void ProcessFog(bool isStart);

private:
    struct LinearFogData
    {
        Color color;
        float start = 0, end = 0;
    };

    uint8_t RegionAt(const Vec3& place) const;
    Task ChangeFog(float duration);

    Held<Picture> texMapInfo; // null: no regions
    uint8_t region_ = 0;      // last region entered
    LinearFogData src, dest;
    TaskHandle changing_;
};

#pragma once

#include "core/SingletonBase.h"
#include "engine/Math.h"
#include "engine/Slots.h"
#include "engine/Task.h"

class Picture;

/// Fog of the zone, which changes with the region where the player's character is. The red channel of a map image has the
/// region of each square metre, and the environment table has the fog of the regions. Region 0: the fog does not change.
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

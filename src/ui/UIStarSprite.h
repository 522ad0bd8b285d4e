#pragma once

#include "engine/ui/Sprite.h"

#include <span>
#include <vector>

/// Radar chart: polygon with a corner for each value, further out for higher values. The corners follow clockwise. The first
/// one is at the top, or to the right of it if the number of values is even.
class UIStarSprite : public Sprite
{
public:
    int32_t PointsCount = 0;
    std::vector<float> NormalizedValue;    // visible values, 0 to 1
    std::vector<float> oldValue, newValue; // start and end of the animation

    /// Sets the values, with an animation if the object has a TweenStarSprite.
    void SetValue(std::span<const float> values);
    /// Shows values interpolated between `oldValue` (`factor` 0) and `newValue` (`factor` 1).
    void SetFactor(float factor);

protected:
    void fill(Geometry& geometry) override;
};

#pragma once

#include "engine/ui/Sprite.h"

#include <span>
#include <vector>

/// A radar chart: a shape with a corner for each value, which lies the further out the higher it is. The first one
/// points up, the others follow clockwise.
class UIStarSprite : public Sprite
{
public:
    int32_t PointsCount = 0;
    std::vector<float> NormalizedValue;    // as it shows; each from 0 to 1
    std::vector<float> oldValue, newValue; // what it changes from, and to

    /// With a TweenStarSprite on its object it changes little by little.
    void SetValue(std::span<const float> values);
    /// Somewhere between the old values, 0, and the new ones, 1.
    void SetFactor(float factor);

protected:
    void fill(Geometry& geometry) override;
};

#pragma once

#include "engine/ui/Tweener.h"

/// Moves its object along a Bézier curve from p0 to p3, with the control points p1 and p2.
class TweenBezier : public Tweener
{
public:
    /// Control points, in world coordinates.
    Vec3 p0, p1, p2, p3;
    void SetWorldPosition(Vec3 p0, Vec3 p1, Vec3 p2, Vec3 p3);
    void ResetPlay();

    LAYOUT_FIELDS(p0, p1, p2, p3)

protected:
    void show(float amount) override;
};

#pragma once

#include "engine/ui/ValueTween.h"

/// In degrees about each axis, on the way that the numbers say: also more than once around.
class TweenRotation : public ValueTween<Vec3>
{
public:
    bool shortest = false; // on the shortest way instead

    LAYOUT_FIELDS(shortest)

    Vec3 value() const override;
    void setValue(Vec3 value) override;

protected:
    void show(float amount) override;
};

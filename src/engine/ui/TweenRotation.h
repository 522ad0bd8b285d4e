#pragma once

#include "engine/ui/ValueTween.h"

/// Animates the rotation of its object, in degrees about each axis.
class TweenRotation : public ValueTween<Vec3>
{
public:
    bool shortest = false; // takes the shortest way instead

    LAYOUT_FIELDS(shortest)

    Vec3 value() const override;
    void setValue(Vec3 value) override;

protected:
    void show(float amount) override;
};

/*
 * Declares the tween that animates the scale of its object.
 */
#pragma once

#include "engine/ui/ValueTween.h"

class TweenScale : public ValueTween<Vec3>
{
public:
    Vec3 value() const override;
    void setValue(Vec3 value) override;
};
LAYOUT_COMPILED_ONCE(TweenScale)

#pragma once

#include "engine/ui/ValueTween.h"

class TweenPosition : public ValueTween<Vec3>
{
public:
    bool inWorld = false; // world position instead of the one in the parent
    LAYOUT_FIELDS(inWorld)

    Vec3 value() const override;
    void setValue(Vec3 value) override;
};
LAYOUT_COMPILED_ONCE(TweenPosition)

#pragma once

#include "engine/ui/ValueTween.h"

/// Of the widget on its object, or else of the panel there.
class TweenAlpha : public ValueTween<float>
{
public:
    float value() const override;
    void setValue(float value) override;
};
LAYOUT_COMPILED_ONCE(TweenAlpha)

#pragma once

#include "engine/ui/ValueTween.h"

/// Animates the alpha of the widget on its object, or else of the panel.
class TweenAlpha : public ValueTween<float>
{
public:
    float value() const override;
    void setValue(float value) override;
};
LAYOUT_COMPILED_ONCE(TweenAlpha)

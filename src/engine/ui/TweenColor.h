#pragma once

#include "engine/ui/ValueTween.h"

/// Of the widget on its object, or else the tint of the model there.
class TweenColor : public ValueTween<Color>
{
public:
    Color value() const override;
    void setValue(Color value) override;
};

#pragma once

#include "engine/ui/ValueTween.h"

struct Look;

/// Animates the colour of the widget on its object, or else the tint of the model or trail.
class TweenColor : public ValueTween<Color>
{
public:
    Color value() const override;
    void setValue(Color value) override;

private:
    Look* look() const;
};

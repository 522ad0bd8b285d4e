#pragma once

#include "engine/ui/ValueTween.h"

struct Look;

/// Of the widget on its object, or else the tint of the model or trail there.
class TweenColor : public ValueTween<Color>
{
public:
    Color value() const override;
    void setValue(Color value) override;

private:
    Look* look() const;
};

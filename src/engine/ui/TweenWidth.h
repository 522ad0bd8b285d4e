#pragma once

#include "engine/ui/ValueTween.h"

/// Animates the width of the widget on its object.
class TweenWidth : public ValueTween<int>
{
public:
    int value() const override;
    void setValue(int value) override;
};

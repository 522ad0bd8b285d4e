#pragma once

#include "engine/ui/ValueTween.h"

/// Animates the height of the widget on its object.
class TweenHeight : public ValueTween<int>
{
public:
    int value() const override;
    void setValue(int value) override;
};

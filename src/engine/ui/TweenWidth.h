#pragma once

#include "engine/ui/ValueTween.h"

/// Of the widget on its object.
class TweenWidth : public ValueTween<int>
{
public:
    int value() const override;
    void setValue(int value) override;
};

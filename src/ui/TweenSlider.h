#pragma once

#include "ui/SteppedTween.h"

/// Without steps of its own a bar from 0 to 1.
class TweenSlider : public SteppedTween<float, int32_t>
{
public:
    LAYOUT_FIELDS()
};

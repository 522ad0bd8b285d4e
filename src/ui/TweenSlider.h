#pragma once

#include "ui/SteppedTween.h"

/// Progress bar tween for float values, by default from 0 to 1.
class TweenSlider : public SteppedTween<float, int32_t>
{
public:
    LAYOUT_FIELDS()
};

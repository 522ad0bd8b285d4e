#pragma once

#include "ui/SteppedTween.h"

/// Progress bar tween for 64-bit integers, such as experience points.
class TweenSliderBig : public SteppedTween<uint64_t, uint64_t>
{
public:
    LAYOUT_FIELDS()
};

#pragma once

#include "ui/SteppedTween.h"

/// Progress bar tween for experience, which exceeds 32 bits.
class TweenSliderBig : public SteppedTween<uint64_t, uint64_t>
{
public:
    LAYOUT_FIELDS()
};

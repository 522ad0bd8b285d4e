#pragma once

#include "ui/SteppedTween.h"

/// For experience, which outgrows 32 bits.
class TweenSliderBig : public SteppedTween<uint64_t, uint64_t>
{
public:
    LAYOUT_FIELDS()
};

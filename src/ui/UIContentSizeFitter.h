#pragma once

#include "engine/ui/Widget.h"

/// Resizes itself to the bounds of its position and all descendants, including hidden ones.
class UIContentSizeFitter : public Widget
{
public:
    Vec3 max; // 0: any size

    LAYOUT_FIELDS(max)

protected:
    void layOut() override;
};

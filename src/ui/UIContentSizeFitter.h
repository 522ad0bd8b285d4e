#pragma once

#include "engine/ui/Widget.h"

/// Widget whose size follows that of its children, including hidden ones, up to the size `max`.
class UIContentSizeFitter : public Widget
{
public:
    Vec3 max; // 0: any size

    LAYOUT_FIELDS(max)

protected:
    void layOut() override;
};

#pragma once

#include "engine/ui/Widget.h"

/// As large as all that is below it, hidden or not, together with its own place.
class UIContentSizeFitter : public Widget
{
public:
    Vec3 max; // 0: any size

    LAYOUT_FIELDS(max)

protected:
    void layOut() override;
};

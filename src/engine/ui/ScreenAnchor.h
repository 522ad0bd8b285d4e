#pragma once

#include "engine/Layout.h"

/// Anchors its object to a side, a corner or the centre of the screen.
class ScreenAnchor : public Component
{
public:
    MEMBER_ENUM(Side, int32_t, BottomLeft, Left, TopLeft, Top, TopRight, Right, BottomRight, Bottom, Center)
    Side side = Side::Center;
    Vec2 pixelOffset;

    LAYOUT_FIELDS(side, pixelOffset)

protected:
    void enabled() override;
    void afterUpdated() override;
};

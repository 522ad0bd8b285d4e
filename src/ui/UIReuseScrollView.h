#pragma once

#include "engine/ui/UIScrollView.h"

/// Scroll view whose content bounds are set explicitly, for the virtualised grid (UIReuseGrid).
class UIReuseScrollView : public UIScrollView
{
public:
    Rect bounds() override { return mBounds; }
    void setBounds(const Rect& bounds);

    /// Horizontal direction in which the content springs back after a drag beyond its start or end.
    MEMBER_ENUM(ESPRING_DIRECTION, int32_t, None, Left, Right)
    ESPRING_DIRECTION SpringDirection() const { return mSpringDirection; }

    void dragged(Vec2 units) override;
    void disableSpring() override;

    LAYOUT_FIELDS()

private:
    Rect mBounds;
    ESPRING_DIRECTION mSpringDirection = ESPRING_DIRECTION::None;
};

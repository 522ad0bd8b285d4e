#pragma once

#include "engine/ui/UIScrollView.h"

/// A scroll view that is told how large its contents are, since only what is in view exists.
class UIReuseScrollView : public UIScrollView
{
public:
    Rect bounds() override { return mBounds; }
    void setBounds(const Rect& bounds);

    /// Which way it has to spring back, after it was pulled out of its bounds.
    MEMBER_ENUM(ESPRING_DIRECTION, int32_t, None, Left, Right)
    ESPRING_DIRECTION SpringDirection() const { return mSpringDirection; }

    void dragged(Vec2 units) override;
    void disableSpring() override;

    LAYOUT_FIELDS()

private:
    Rect mBounds;
    ESPRING_DIRECTION mSpringDirection = ESPRING_DIRECTION::None;
};

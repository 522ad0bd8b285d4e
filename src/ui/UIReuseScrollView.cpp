/*
 * Takes its content bounds from the owner, and remembers in which horizontal direction the content
 * will spring back after a drag.
 */
#include "ui/UIReuseScrollView.h"

#include "engine/LayoutBuilder.h"

namespace
{
COMPONENT(UIReuseScrollView)
}

void UIReuseScrollView::setBounds(const Rect& bounds)
{
    mBounds = bounds;
    contentsChanged();
    restrictWithinBounds(true);
}

void UIReuseScrollView::disableSpring()
{
    UIScrollView::disableSpring();
    mSpringDirection = ESPRING_DIRECTION::None;
}

void UIReuseScrollView::dragged(Vec2 units)
{
    UIScrollView::dragged(units);
    if (!restrictWithinPanel || !panel()->clips() || dragEffect != DragEffect::MomentumAndSpring ||
        !canMoveHorizontally())
        return;
    const float back = panel()->constrainOffset(mBounds).x;
    // The direction is only set from None, so it holds until the content is within one unit of its
    // limits or the spring is disabled.
    if (std::abs(back) <= 1)
        mSpringDirection = ESPRING_DIRECTION::None;
    else if (mSpringDirection == ESPRING_DIRECTION::None)
        mSpringDirection = back < 0 ? ESPRING_DIRECTION::Left : ESPRING_DIRECTION::Right;
}

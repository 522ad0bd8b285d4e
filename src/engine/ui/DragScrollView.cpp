/*
 * Forwards touch and wheel input to a chosen scroll view. Each handler asks other() anew, so when
 * the target becomes inactive during a drag, the later calls, dragEnded() included, do not reach
 * it.
 */
#include "engine/ui/DragScrollView.h"

#include "engine/LayoutBuilder.h"

namespace
{
COMPONENT(DragScrollView)
}

Ref<UIScrollView> DragScrollView::other() const
{
    // The last test prevents the enclosing view from receiving the same drag twice.
    return scrollView && scrollView->isActive() && scrollView != object()->getAbove<UIScrollView>() ? scrollView
                                                                                                    : nullptr;
}

void DragScrollView::pressed(bool down)
{
    if (const auto view = other()) view->pressed(down);
}
void DragScrollView::dragStarted()
{
    if (const auto view = other()) view->dragStarted();
}
void DragScrollView::dragged(Vec2 units)
{
    if (const auto view = other()) view->dragged(units);
}
void DragScrollView::dragEnded()
{
    if (const auto view = other()) view->dragEnded();
}
void DragScrollView::scrolled(float steps)
{
    if (const auto view = other()) view->scrolled(steps);
}

/*
 * Passes the drags of a card on to its carousel; without a carousel, they have no effect.
 */
#include "ui/UIDragEnhanceView.h"

#include "engine/LayoutBuilder.h"

namespace
{
COMPONENT(UIDragEnhanceView)
}

void UIDragEnhanceView::OnEnhanceViewDrag(Vec2 delta)
{
    if (enhanceScrollView) enhanceScrollView->OnDragEnhanceViewMove(delta);
}

void UIDragEnhanceView::OnEnhaneViewDragEnd()
{
    if (enhanceScrollView) enhanceScrollView->OnDragEnhanceViewEnd();
}

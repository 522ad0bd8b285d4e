#pragma once

#include "engine/ui/UIScrollView.h"

/// Component that passes drags and mouse wheel input from its object to `scrollView`.
class DragScrollView : public Component, public TouchHandler
{
public:
    Ref<UIScrollView> scrollView;

    void pressed(bool down) override;
    void dragStarted() override;
    void dragged(Vec2 units) override;
    void dragEnded() override;
    void scrolled(float steps) override;

    LAYOUT_FIELDS()

protected:
    /// Returns `scrollView`, the scroll view to drag. Null if `scrollView` is inactive, or if it is the innermost scroll view
    /// around the object, which handles drags itself.
    Ref<UIScrollView> other() const;
};

#pragma once

#include "engine/ui/UIScrollView.h"

/// Makes a touch area drag a scroll view that is not one of its parents.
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
    /// Returns the scroll view to drag. Null if it is inactive, or a parent, which handles the drag itself.
    Ref<UIScrollView> other() const;
};

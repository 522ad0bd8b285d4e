#pragma once

#include "engine/ui/UIScrollView.h"

/// Component that passes drags and mouse wheel input on its object to `scrollView`.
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
    /// Returns the scroll view to drag. Null if it is inactive, or the innermost one around the object, which handles the drag
    /// itself.
    Ref<UIScrollView> other() const;
};

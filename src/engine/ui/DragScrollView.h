#pragma once

#include "engine/ui/UIScrollView.h"

/// Its touch area drags a scroll view that is not above it. The one above needs no help.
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
    /// The scroll view, unless it hears of the touches by itself.
    Ref<UIScrollView> other() const;
};

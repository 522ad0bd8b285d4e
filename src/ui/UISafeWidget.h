#pragma once

#include "engine/ui/Widget.h"

/// Widget that covers the safe area of the screen, without notches and rounded corners.
class UISafeWidget : public Widget
{
public:
    /// Resizes the widget to `area`, in pixels from the bottom left.
    virtual void ApplySafeArea(const Rect& area);
    /// Returns the anchors that fit a widget to `area`, in pixels from the bottom left.
    static Anchors anchorsTo(const Rect& area);

    LAYOUT_FIELDS()

protected:
    void layOut() override;

private:
    Rect lastSafeArea;
};

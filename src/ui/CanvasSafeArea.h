#pragma once

#include "engine/ui/Widget.h"

/// Resizes a widget to the safe area of the screen, without notches and rounded corners.
class CanvasSafeArea : public Component
{
public:
    Ref<Widget> panel;
    /// Resizes the widget to `area`, in pixels from the bottom left.
    virtual void ApplySafeArea(const Rect& area);

    LAYOUT_FIELDS(panel)

protected:
    void updated() override;

private:
    Rect lastSafeArea;
};

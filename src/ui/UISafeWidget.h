#pragma once

#include "engine/ui/Widget.h"

/// Covers the screen but for notches and rounded corners.
class UISafeWidget : public Widget
{
public:
    /// In pixels from the bottom left.
    virtual void ApplySafeArea(const Rect& area);
    /// Ties a widget to this part of the screen.
    static Anchors anchorsTo(const Rect& area);

    LAYOUT_FIELDS()

protected:
    void layOut() override;

private:
    Rect lastSafeArea;
};

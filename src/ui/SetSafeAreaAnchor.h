#pragma once

#include "engine/ui/ScreenAnchor.h"

/// Keeps what its object's anchor holds at a side of the screen clear of notches and rounded corners.
class SetSafeAreaAnchor : public Component
{
public:
    /// In pixels from the bottom left.
    void ApplySafeArea(const Rect& area);

    LAYOUT_FIELDS()

protected:
    void started() override;
    void updated() override;

private:
    Ref<ScreenAnchor> anchor;
    Vec2 pixelOffset; // the anchor's own
    Rect lastSafeArea;
    TaskHandle applies;
};

#pragma once

#include "engine/ui/ScreenAnchor.h"

/// Moves a screen anchor away from notches and rounded corners.
class SetSafeAreaAnchor : public Component
{
public:
    /// Moves the anchor into `area`, which is in pixels from the bottom left of the screen.
    void ApplySafeArea(const Rect& area);

    LAYOUT_FIELDS()

protected:
    void started() override;
    void updated() override;

private:
    Ref<ScreenAnchor> anchor;
    Vec2 pixelOffset; // original offset of the anchor
    Rect lastSafeArea;
    TaskHandle applies;
};

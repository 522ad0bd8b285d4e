#pragma once

#include "engine/ui/ScreenAnchor.h"

/// Moves a screen anchor away from notches and rounded corners.
class SetSafeAreaAnchor : public Component
{
public:
    /// Moves the anchor into `area`, in pixels from the bottom left.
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

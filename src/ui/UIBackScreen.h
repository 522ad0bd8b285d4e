#pragma once

#include "engine/Layout.h"

/// Scales its object, which has the design size, to cover any screen.
class UIBackScreen : public Component
{
public:
    bool runOnlyOnce = true; // false: in every frame

    void PixelSizeAdjustment();

    LAYOUT_FIELDS(runOnlyOnce)

protected:
    void started() override;
    void updated() override;
};

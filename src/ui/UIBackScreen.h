#pragma once

#include "engine/Layout.h"

/// Enlarges its object, which is made for the size of the design, until it covers any screen.
class UIBackScreen : public Component
{
public:
    bool runOnlyOnce = true; // or else in every frame

    void PixelSizeAdjustment();

    LAYOUT_FIELDS(runOnlyOnce)

protected:
    void started() override;
    void updated() override;
};

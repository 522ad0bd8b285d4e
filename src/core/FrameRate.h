#pragma once

#include "engine/Layout.h"

/// Limits the frame rate while its scene is active, instead of using the screen's.
class FrameRate : public Component
{
public:
    int framerate = 30;
    LAYOUT_FIELDS(framerate)

protected:
    void started() override;
};

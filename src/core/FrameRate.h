#pragma once

#include "engine/Layout.h"

/// Sets the frame rate of the game when its scene starts.
class FrameRate : public Component
{
public:
    int framerate = 30;
    LAYOUT_FIELDS(framerate)

protected:
    void started() override;
};

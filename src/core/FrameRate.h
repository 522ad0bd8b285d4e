#pragma once

#include "engine/Layout.h"

/// Sets the target frame rate of the game when this component starts.
class FrameRate : public Component
{
public:
    int framerate = 30;
    LAYOUT_FIELDS(framerate)

protected:
    void started() override;
};

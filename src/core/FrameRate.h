#pragma once

#include "engine/Layout.h"

/// A scene that carries it aims at this many frames a second, instead of as many as the screen shows.
class FrameRate : public Component
{
public:
    int framerate = 30;
    LAYOUT_FIELDS(framerate)

protected:
    void started() override;
};

#pragma once

#include "engine/Layout.h"

/// Gives its object's widget a place in the drawing order of panels, as if it were a panel with this depth.
class SetRenderOrder : public Component
{
public:
    int renderQueueIndex = 1000;
    LAYOUT_FIELDS(renderQueueIndex)

protected:
    void started() override;
};

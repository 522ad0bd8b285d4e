#pragma once

#include "engine/Layout.h"

/// Draws its object's widget in the order of the panels, as one of this depth.
class SetRenderOrder : public Component
{
public:
    int renderQueueIndex = 1000;
    LAYOUT_FIELDS(renderQueueIndex)

protected:
    void started() override;
};

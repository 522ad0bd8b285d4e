#pragma once

#include "engine/Layout.h"

/// Gives the material of its object's renderer a place in the order of drawing.
class SetRenderOrder : public Component
{
public:
    int renderQueueIndex = 1000;
    LAYOUT_FIELDS(renderQueueIndex)

protected:
    void started() override;
};

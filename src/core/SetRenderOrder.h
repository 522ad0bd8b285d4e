#pragma once

#include "engine/Layout.h"

/// Component that sets the drawing order of its object's widget, by giving the object a Panel with the depth
/// `renderQueueIndex`.
class SetRenderOrder : public Component
{
public:
    int renderQueueIndex = 1000;
    LAYOUT_FIELDS(renderQueueIndex)

protected:
    void started() override;
};

#pragma once

#include "engine/Layout.h"

/// Component that sets the drawing order of a widget, with a Panel of the depth `renderQueueIndex` on the widget's object.
class SetRenderOrder : public Component
{
public:
    int renderQueueIndex = 1000;
    LAYOUT_FIELDS(renderQueueIndex)

protected:
    void started() override;
};

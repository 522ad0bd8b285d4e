#pragma once

#include "engine/Layout.h"

class Model;

/// The picture of the model on its object moves over it for ever: water, clouds, light.
class UVScroll : public Component
{
public:
    Vec2 uvAnimationRate{1, 0}; // widths and heights of the picture in a second

    LAYOUT_FIELDS(uvAnimationRate)

protected:
    void started() override;
    void afterUpdated() override;

private:
    Ref<Model> myRenderer;
};

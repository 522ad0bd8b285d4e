#pragma once

#include "engine/Layout.h"

class Model;

/// Scrolls the texture of a model, such as flowing water.
class UVScroll : public Component
{
public:
    Vec2 uvAnimationRate{1, 0}; // texture sizes per second

    LAYOUT_FIELDS(uvAnimationRate)

protected:
    void started() override;
    void afterUpdated() override;

private:
    Ref<Model> myRenderer;
};

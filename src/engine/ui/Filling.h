#pragma once

#include "engine/ui/Sprite.h"

/// Sprite whose colour has a meaning, such as "full" or "on". Without a picture, it shows the plain colour.
class Filling : public Sprite
{
protected:
    void fill(Geometry& geometry) override;
};
LAYOUT_COMPILED_ONCE(Filling)

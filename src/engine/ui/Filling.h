#pragma once

#include "engine/ui/Sprite.h"

/// A sprite that means something by its colour: what is full, or on. Without art it shows that colour as it is.
class Filling : public Sprite
{
protected:
    void fill(Geometry& geometry) override;
};
LAYOUT_COMPILED_ONCE(Filling)

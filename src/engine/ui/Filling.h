#pragma once

#include "engine/ui/Sprite.h"

/// Sprite that shows its plain colour if it has no atlas.
class Filling : public Sprite
{
protected:
    void fill(Geometry& geometry) override;
};
LAYOUT_COMPILED_ONCE(Filling)

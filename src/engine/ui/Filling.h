#pragma once

#include "engine/ui/Sprite.h"

/// Sprite whose colour has a meaning, such as the filled part of a progress bar. Without an atlas, it shows exactly this
/// colour, not the darkened box of a plain Sprite.
class Filling : public Sprite
{
protected:
    void fill(Geometry& geometry) override;
};
LAYOUT_COMPILED_ONCE(Filling)

/*
 * Draws a plain quad in the widget's own colour, or as Sprite does with an atlas.
 */
#include "engine/ui/Filling.h"

#include "engine/LayoutBuilder.h"

LAYOUT_COMPILED_HERE(Filling)

namespace
{
COMPONENT(Filling)
}

void Filling::fill(Geometry& geometry)
{
    if (atlas()) return Sprite::fill(geometry);
    geometry.addQuad(drawingRect(), {-1, 0, -1, 0}, color().withAlpha(finalAlpha()));
}

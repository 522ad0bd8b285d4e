/*
 * Draws one icon by handing its sprite and index to AtlasLink.
 */
#include "ui/IconSimple.h"

#include "engine/LayoutBuilder.h"
#include "ui/AtlasLink.h"

namespace
{
COMPONENT(IconSimple)
}

void IconSimple::Set(uint32_t iconIndex, bool circle) { AtlasLink::UISprite(spriteIcon, iconIndex, circle); }

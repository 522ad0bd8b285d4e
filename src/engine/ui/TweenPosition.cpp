/*
 * Gets and sets the object's position, both in the space that inWorld selects, so the two stay
 * comparable.
 */
#include "engine/ui/TweenPosition.h"

#include "engine/LayoutBuilder.h"

LAYOUT_COMPILED_HERE(TweenPosition)

namespace
{
COMPONENT(TweenPosition)
}

Vec3 TweenPosition::value() const { return inWorld ? object()->worldPosition() : object()->position(); }
void TweenPosition::setValue(Vec3 value) { inWorld ? object()->setWorldPosition(value) : object()->setPosition(value); }

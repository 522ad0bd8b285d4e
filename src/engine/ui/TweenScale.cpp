/*
 * Lets a tween read and write its object's scale directly, without conversion.
 */
#include "engine/ui/TweenScale.h"

#include "engine/LayoutBuilder.h"

LAYOUT_COMPILED_HERE(TweenScale)

namespace
{
COMPONENT(TweenScale)
}

Vec3 TweenScale::value() const { return object()->scale(); }
void TweenScale::setValue(Vec3 value) { object()->setScale(value); }

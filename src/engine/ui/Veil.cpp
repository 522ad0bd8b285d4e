/*
 * Remembers the object pressed by the current touch when the veil appears.
 */
#include "engine/ui/Veil.h"

#include "engine/LayoutBuilder.h"
#include "engine/ui/Touch.h"

namespace
{
COMPONENT(Veil)
}

void Veil::enabled()
{
    const auto touch = Touch::current();
    cause_ = touch ? touch->pressed() : nullptr;
}

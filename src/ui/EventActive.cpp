/*
 * Registers EventActive with the layout system, so that layouts can use it.
 */
#include "ui/EventActive.h"

#include "engine/LayoutBuilder.h"

namespace
{
COMPONENT(EventActive)
}

/*
 * Registers both filter components with the layout system for use in layouts.
 */
#include "ui/FilterComponent.h"

#include "engine/LayoutBuilder.h"

namespace
{
COMPONENT(FilterComponent)
COMPONENT(FilterComponent2)
} // namespace

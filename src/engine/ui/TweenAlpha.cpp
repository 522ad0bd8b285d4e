/*
 * Reads and writes alpha in the same order of preference, widget before panel, so that both
 * methods reach the same component. Without either, value() returns 1 and setValue() does nothing.
 */
#include "engine/ui/TweenAlpha.h"

#include "engine/LayoutBuilder.h"
#include "engine/ui/Panel.h"

LAYOUT_COMPILED_HERE(TweenAlpha)

namespace
{
COMPONENT(TweenAlpha)
}

float TweenAlpha::value() const
{
    if (const auto widget = object()->get<Widget>()) return widget->alpha();
    const auto panel = object()->get<Panel>();
    return panel ? panel->alpha() : 1;
}

void TweenAlpha::setValue(float value)
{
    if (const auto widget = object()->get<Widget>())
        widget->setAlpha(value);
    else if (const auto panel = object()->get<Panel>())
        panel->setAlpha(value);
}

/*
 * Passes the tweened width to the object's widget. Without a widget, reading gives 0 and writing
 * does nothing.
 */
#include "engine/ui/TweenWidth.h"

#include "engine/LayoutBuilder.h"
#include "engine/ui/Widget.h"

namespace
{
COMPONENT(TweenWidth)
}

int TweenWidth::value() const
{
    const auto widget = object()->get<Widget>();
    return widget ? widget->width() : 0;
}

void TweenWidth::setValue(int value)
{
    if (const auto widget = object()->get<Widget>()) widget->setWidth(value);
}

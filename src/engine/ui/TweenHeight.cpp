/*
 * Passes the tweened height to the object's widget. Without a widget, reading gives 0 and writing
 * does nothing.
 */
#include "engine/ui/TweenHeight.h"

#include "engine/LayoutBuilder.h"
#include "engine/ui/Widget.h"

namespace
{
COMPONENT(TweenHeight)
}

int TweenHeight::value() const
{
    const auto widget = object()->get<Widget>();
    return widget ? widget->height() : 0;
}

void TweenHeight::setValue(int value)
{
    if (const auto widget = object()->get<Widget>()) widget->setHeight(value);
}

#include "engine/ui/TweenColor.h"

#include "engine/LayoutBuilder.h"
#include "engine/ui/Widget.h"

namespace
{
COMPONENT(TweenColor)
}

Color TweenColor::value() const
{
    const auto widget = object()->get<Widget>();
    return widget ? widget->color() : Color();
}

void TweenColor::setValue(Color value)
{
    if (const auto widget = object()->get<Widget>()) widget->setColor(value);
}

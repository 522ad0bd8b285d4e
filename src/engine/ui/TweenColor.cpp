#include "engine/ui/TweenColor.h"

#include "engine/LayoutBuilder.h"
#include "engine/Model.h"
#include "engine/ui/Widget.h"

namespace
{
COMPONENT(TweenColor)
}

Color TweenColor::value() const
{
    if (const auto widget = object()->get<Widget>()) return widget->color();
    const auto model = object()->get<Model>();
    return model ? model->look.tint : Color();
}

void TweenColor::setValue(Color value)
{
    if (const auto widget = object()->get<Widget>())
        widget->setColor(value);
    else if (const auto model = object()->get<Model>())
        model->look.tint = value;
}

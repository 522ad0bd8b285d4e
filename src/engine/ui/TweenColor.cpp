/*
 * Connects a colour tween with whatever on its object has a colour. Both methods try the widget
 * first, then look(), which prefers the model to the trail. With none of them, value() returns a
 * default Color and setValue() does nothing.
 */
#include "engine/ui/TweenColor.h"

#include "engine/LayoutBuilder.h"
#include "engine/Model.h"
#include "engine/Trail.h"
#include "engine/ui/Widget.h"

namespace
{
COMPONENT(TweenColor)
}

Look* TweenColor::look() const
{
    if (const auto model = object()->get<Model>()) return &model->look;
    const auto trail = object()->get<Trail>();
    return trail ? &trail->look : nullptr;
}

Color TweenColor::value() const
{
    if (const auto widget = object()->get<Widget>()) return widget->color();
    const Look* const look = this->look();
    return look ? look->tint : Color();
}

void TweenColor::setValue(Color value)
{
    if (const auto widget = object()->get<Widget>())
        widget->setColor(value);
    else if (Look* const look = this->look())
        look->tint = value;
}

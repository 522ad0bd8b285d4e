/*
 * Sizes the widget to the box around its children.
 */
#include "ui/UIContentSizeFitter.h"

#include "engine/LayoutBuilder.h"
#include "engine/ui/Panel.h"

namespace
{
COMPONENT(UIContentSizeFitter)
}

void UIContentSizeFitter::layOut()
{
    Rect box; // includes its own position
    for (const auto& child : object()->children())
        if (const auto bounds = widgetBounds(object(), child, true))
            box = box.with({bounds->x0, bounds->y0}).with({bounds->x1, bounds->y1});
    // Fractions are cut off: a width of 300.7 gives 300 if the limit is 0, and 200 if it is 200.
    auto limited = [](float size, float limit) { return static_cast<int>(limit != 0 ? std::min(size, limit) : size); };
    setSize(limited(box.width(), max.x), limited(box.height(), max.y));
}

/*
 * Sets the value from the finger's position when pressed and during a drag, and reports the
 * release separately. Positions pass through the virtual valueAt(), then setValue(), which clamps
 * them.
 */
#include "engine/ui/Slider.h"

#include "engine/LayoutBuilder.h"
#include "engine/ui/Filling.h"
#include "engine/ui/Touch.h"
#include "engine/ui/TouchArea.h"

LAYOUT_COMPILED_HERE(Slider)

namespace
{
COMPONENT(Slider)
}

void Slider::setEnabled(bool enabled)
{
    ProgressBar::setEnabled(enabled);
    if (thumb) thumb->object()->setActive(enabled); // a disabled slider looks like a progress bar
}

float Slider::valueAt(Vec2 world) const
{
    const auto widget = background();
    // Without a widget, the value stays as it is.
    if (!widget) return value();
    const Rect rect = widget->localRect();
    const Vec2 point(object()->fromWorld(Vec3(world)));
    // On a bar from -50 to 50, point 25 gives 0.75, or 0.25 from right to left. The minimum of 1
    // avoids dividing by 0.
    const float place = isHorizontal() ? (point.x - rect.x0) / std::max(rect.width(), 1.0f)
                                       : (point.y - rect.y0) / std::max(rect.height(), 1.0f);
    return direction() == Direction::LeftToRight || direction() == Direction::BottomToTop ? place : 1 - place;
}

void Slider::pressed(bool down)
{
    if (down)
        setValue(valueAt(Touch::current()->world()));
    else
        onDragFinished();
}

// Uses the absolute position instead of the movement, so no error accumulates.
void Slider::dragged(Vec2) { setValue(valueAt(Touch::current()->world())); }

EventList* Slider::event(const std::string& name)
{
    return name == "onDragFinished" ? &onDragFinished : ProgressBar::event(name);
}

void Slider::buildParts(LayoutBuilder& builder)
{
    ProgressBar::buildParts(builder);
    TouchArea::on(object());
    // One level above the background, whose depth the foreground shares.
    thumb = builder.part<Filling>("thumb", [&](Filling& grip) { grip.setDepth(background()->depth() + 1); });
}

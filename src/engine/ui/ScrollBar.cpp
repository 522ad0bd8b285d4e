/*
 * Turns a slider into a scroll bar, whose foreground is the thumb and covers the visible share.
 * show() and valueAt() are inverse mappings and must change together.
 */
#include "engine/ui/ScrollBar.h"

#include "engine/LayoutBuilder.h"
#include "engine/ui/Touch.h"
#include "engine/ui/TouchArea.h"

LAYOUT_COMPILED_HERE(ScrollBar)

namespace
{
COMPONENT(ScrollBar)
TEMPLATE("UI/ScrollBar.prefab", ScrollBar)
} // namespace

void ScrollBar::setSize(float size)
{
    size_ = std::clamp(size, 0.0f, 1.0f);
    show();
}

float ScrollBar::shownSize() const { return std::max(size_, 0.08f); }

void ScrollBar::show()
{
    // With size 0.25, value 0.5 shows 0.375 to 0.625.
    const float from = value() * (1 - shownSize());
    showStretch(from, from + shownSize());
}

float ScrollBar::valueAt(Vec2 world) const
{
    const float size = shownSize();
    // A full-size thumb cannot move; this avoids dividing by 0.
    return size < 1 ? (Slider::valueAt(world) - grip_ - size / 2) / (1 - size) : 0;
}

void ScrollBar::pressed(bool down)
{
    if (down) {
        const float middle = value() * (1 - shownSize()) + shownSize() / 2;
        const float offset = Slider::valueAt(Touch::current()->world()) - middle;
        // Must precede Slider::pressed(), which calls valueAt(). Outside the thumb, its centre
        // jumps to the finger.
        grip_ = std::abs(offset) <= shownSize() / 2 ? offset : 0;
    }
    Slider::pressed(down);
}

void ScrollBar::buildParts(LayoutBuilder& builder)
{
    ProgressBar::buildParts(builder);
    TouchArea::on(object());
}

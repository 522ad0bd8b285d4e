/*
 * Keeps a value from 0 to 1 and shows it by cropping the foreground and moving the thumb. Changes
 * go through set(), then the virtual show(), then showStretch(), so subclasses can display another
 * range.
 */
#include "engine/ui/ProgressBar.h"

#include "engine/LayoutBuilder.h"
#include "engine/ui/Filling.h"

LAYOUT_COMPILED_HERE(ProgressBar)

namespace
{
COMPONENT(ProgressBar)
}

float ProgressBar::value() const
{
    if (steps_ < 2) return value_;
    const float last = static_cast<float>(steps_ - 1);
    // With 5 steps, 0.6 becomes round(2.4) / 4 = 0.5. `value_` itself stays unrounded.
    return std::round(value_ * last) / last;
}

void ProgressBar::set(float value, bool notify)
{
    const float before = this->value();
    // NaN becomes 0, because clamp() would let it through.
    value_ = std::clamp(std::isnan(value) ? 0 : value, 0.0f, 1.0f);
    // Compares rounded values: a movement within one step neither redraws nor notifies.
    if (this->value() == before) return;
    show();
    if (!notify) return;
    const Current<ProgressBar> current(this);
    onChange();
}

void ProgressBar::setSteps(int steps)
{
    steps_ = steps;
    // Does not call onChange, even if the rounding changes value().
    show();
}

void ProgressBar::setDirection(Direction direction)
{
    direction_ = direction;
    show();
}

void ProgressBar::created() { show(); }

void ProgressBar::show() { showStretch(0, value()); }

void ProgressBar::showStretch(float from, float to)
{
    const bool turned = direction_ == Direction::RightToLeft || direction_ == Direction::TopToBottom;
    // For reversed directions, 0 to 0.3 becomes 0.7 to 1, with the thumb at 0.7.
    const float low = turned ? 1 - to : from, high = turned ? 1 - from : to;
    if (foreground) foreground->setDrawRegion(isHorizontal() ? Rect{low, 0, high, 1} : Rect{0, low, 1, high});
    if (!thumb) return;
    const float end = turned ? low : high;
    Widget::Anchors anchors;
    anchors.left = {object(), "", isHorizontal() ? end : 0.5f, -thumb->width() / 2};
    anchors.bottom = {object(), "", isHorizontal() ? 0.5f : end, -thumb->height() / 2};
    thumb->setAnchors(anchors);
}

EventList* ProgressBar::event(const std::string& name)
{
    return name.empty() || name == "onChange" ? &onChange : nullptr;
}

void ProgressBar::buildParts(LayoutBuilder& builder)
{
    // background() must exist before the foreground takes its depth.
    if (!object()->get<Widget>()) object()->add<Filling>()->buildFields(builder);
    foreground = builder.part<Filling>("foreground", [&](Filling& filled) {
        filled.setDepth(background()->depth());
        filled.setAnchors(Widget::Anchors::filling(object()));
    });
}

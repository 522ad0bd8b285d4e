/*
 * Advances tweens over time and passes the eased result to the subclass. In each frame after the
 * delay, updated() moves factor_ in the current direction, and sample() clamps it, maps it through
 * amountAt() and calls show(). Playing means being enabled: play() enables the component, while
 * finish() and the end of style Once disable it.
 */
#include "engine/ui/Tweener.h"

#include "engine/Curve.h"
#include "engine/LayoutBuilder.h"
#include "engine/Time.h"

void Tweener::updated()
{
    float step = ignoresPause ? Time::realStep() : Time::step();
    if (waited_ < delay) {
        waited_ += step;
        if (waited_ < delay) return;
        // Time beyond the delay counts for the animation: with delay 0.5, waited_ 0.4 and a step
        // of 0.3, 0.2 remains.
        step = waited_ - delay;
    }
    factor_ += (forward_ ? 1.0f : -1.0f) * (duration > 0 ? step / duration : 1);

    const bool ended = forward_ ? factor_ >= 1 : factor_ <= 0;
    if (ended && style == Style::Loop) {
        factor_ -= std::floor(factor_);
    } else if (ended && style == Style::PingPong) {
        // Reflects the overshoot: 1.2 becomes 0.8 forwards, and -0.2 becomes 0.2 backwards.
        factor_ = std::clamp(forward_ ? 2 - factor_ : -factor_, 0.0f, 1.0f);
        forward_ = !forward_;
    }
    sample();
    if (!ended || style != Style::Once) return;
    setEnabled(false); // before the event, because a listener may play it again
    const Current<Tweener> current(this);
    onFinished();
}

void Tweener::sample()
{
    factor_ = std::clamp(factor_, 0.0f, 1.0f);
    show(amountAt(factor_));
}

float Tweener::amountAt(float factor) const
{
    if (!curve.empty()) return onCurve(curve, factor);
    switch (easing) {
    case Easing::Linear: break;
    case Easing::EaseIn: return factor * factor;
    case Easing::EaseOut: return factor * (2 - factor);
    case Easing::EaseInOut: return factor < 0.5f ? 2 * factor * factor : 1 - 2 * (1 - factor) * (1 - factor);
    }
    return factor;
}

void Tweener::play(bool forward)
{
    forward_ = forward;
    // A tween that is already running keeps the delay time that has passed.
    if (!isEnabled()) waited_ = 0;
    setEnabled(true);
}

void Tweener::reset()
{
    waited_ = 0;
    factor_ = forward_ ? 0 : 1;
    sample();
}

void Tweener::finish()
{
    factor_ = forward_ ? 1 : 0;
    sample();
    setEnabled(false);
}

void Tweener::replay(const Ref<GameObject>& object, bool forward)
{
    for (const auto& tween : object->getAllBelow<Tweener>(true)) {
        // play() comes first, because reset() picks the starting end by direction.
        tween->play(forward);
        tween->reset();
    }
}

void Tweener::buildParts(LayoutBuilder& builder)
{
    const Json* enabled = builder.said("enabled");
    setEnabled(enabled ? enabled->toBool() : builder.isBeside());
}

EventList* Tweener::event(const std::string& name)
{
    return name.empty() || name == "onFinished" ? &onFinished : nullptr;
}

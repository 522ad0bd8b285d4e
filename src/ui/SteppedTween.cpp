/*
 * Turns a value into a level and a bar fill, and animates it. Play() sets the range and restarts
 * the tween; show() then interpolates with Lerp() and hands the result to UpdateSlider(). There
 * the visible value, its level, the bar and the onUpdateSlider callback are brought up to date
 * together.
 */
#include "ui/SteppedTween.h"

#include "engine/LayoutBuilder.h"
#include "ui/TweenSlider.h"
#include "ui/TweenSliderBig.h"

namespace
{
COMPONENT(TweenSlider)
COMPONENT(TweenSliderBig)

/// Returns part / whole, clamped to 0 to 1. If `whole` is 0, the level counts as complete, unless `part` is negative.
float share(float part, float whole)
{
    return whole > 0 ? std::clamp(part / whole, 0.0f, 1.0f) : part < whole ? 0.0f : 1.0f;
}
} // namespace

template <class Value, class Step> void SteppedTween<Value, Step>::buildParts(LayoutBuilder& builder)
{
    Tweener::buildParts(builder);
    // An existing bar is kept; UpdateSlider() fetches it when first needed.
    if (object()->template get<ProgressBar>()) return;
    slider = object()->template add<ProgressBar>();
    slider->buildParts(builder);
    slider->buildFields(builder);
}

template <class Value, class Step> void SteppedTween<Value, Step>::Play(Value end)
{
    // The visible value may be the start of a running tween, or an intermediate value.
    if (end == cur && (end == this->end || !isEnabled())) return;
    // Starting from the visible value avoids a jump when the target changes during an animation.
    start = cur;
    this->end = end;
    play();
    reset();
}

template <class Value, class Step> void SteppedTween<Value, Step>::show(float amount)
{
    // Clamping keeps an overshooting amount between start and end.
    UpdateSlider(Lerp(start, end, std::clamp(amount, 0.0f, 1.0f)), false);
}

template <class Value, class Step> Value SteppedTween<Value, Step>::Lerp(Value p1, Value p2, float d1)
{
    if constexpr (std::floating_point<Value>) {
        return std::lerp(p1, p2, d1);
    } else {
        if (d1 >= 1) return p2; // exact, also for numbers beyond the precision of double
        auto part = [d1](Value whole) { return static_cast<Value>(static_cast<double>(whole) * d1); };
        // Subtracts the smaller number from the larger, since an unsigned difference would wrap on
        // the way down. From 100 to 40 at 0.25, part(60) is 15 and the result 85.
        return p1 <= p2 ? p1 + part(p2 - p1) : p1 - part(p1 - p2);
    }
}

template <class Value, class Step> void SteppedTween<Value, Step>::UpdateSlider(Value cur, bool bSync)
{
    if ((cur == this->cur && !bSync) || steps.empty()) return;
    this->cur = cur;
    // With equal ends, a tween that is still running keeps showing this value.
    if (bSync) start = end = cur;

    // With steps {100, 300} and a value of 150, the level is 1, `before` is 100 and `next` is 300,
    // so the fill is 50 / 200 = 0.25. A value of 400 stays in level 1 with a full bar.
    step = GetStep(static_cast<Step>(cur));
    const auto next = static_cast<Value>(steps[static_cast<size_t>(step)]);
    const auto before = step > 0 ? static_cast<Value>(steps[static_cast<size_t>(step) - 1]) : Value(0);
    const float fill = share(static_cast<float>(cur - before), static_cast<float>(next - before));
    if (!slider) slider = object()->template get<ProgressBar>();
    if (slider) slider->setValue(fill);
    onUpdateSlider(step, GetStepCount(), static_cast<float>(cur), fill);
}

template <class Value, class Step> int32_t SteppedTween<Value, Step>::GetStep(Step cur) const
{
    const auto above = std::ranges::find_if(steps, [&](Step step) { return step > cur; });
    // Without a step above the value, this is the last index, or -1 if there are no steps.
    return static_cast<int32_t>(above - steps.begin()) - (above == steps.end() ? 1 : 0);
}

template <class Value, class Step> Step SteppedTween<Value, Step>::GetStepValue(int32_t step) const
{
    // A negative level becomes a huge size_t, so it also yields 0.
    return static_cast<size_t>(step) < steps.size() ? steps[static_cast<size_t>(step)] : 0;
}

template <class Value, class Step> float SteppedTween<Value, Step>::GetValue(Step cur) const
{
    const int32_t step = GetStep(cur);
    if (step <= 0) return 0;
    const Step before = GetStepValue(step - 1);
    return share(static_cast<float>(cur - before), static_cast<float>(GetStepValue(step) - before));
}

// The member templates are defined in this source file, so another pair of types needs its own
// instantiation here.
template class SteppedTween<float, int32_t>;
template class SteppedTween<uint64_t, uint64_t>;

#pragma once

#include "engine/Layout.h"
#include "engine/ui/Current.h"

/// Base class of tweens, which animate a property of their object while enabled. Disabled ones start with play().
class Tweener : public Component
{
public:
    float delay = 0;    // seconds before the start
    float duration = 1; // seconds; 0: immediately
    MEMBER_ENUM(Easing, int32_t, Linear, EaseIn, EaseOut, EaseInOut)
    Easing easing = Easing::Linear;
    /// Custom easing, which replaces `easing`: points (time, amount). The time ranges from 0 to 1.
    std::vector<Vec2> curve;
    MEMBER_ENUM(Style, int32_t, Once, Loop, PingPong)
    Style style = Style::Once;
    bool ignoresPause = false;

    EventList onFinished; // main event, for style Once only

    /// Continues from the current point, forwards or backwards.
    void play(bool forward = true);
    /// Jumps to the start of the animation, or to its end when playing backwards.
    void reset();
    /// Jumps to the end of the animation, or to its start when playing backwards, and stops. Does not call onFinished.
    void finish();
    /// Returns the position in the animation, from 0 (start) to 1 (end), before easing.
    float factor() const { return factor_; }

    /// Restarts all tweens on an object and below it.
    static void replay(const Ref<GameObject>& object, bool forward = true);

    /// The tween whose onFinished is being delivered; null otherwise.
    static const Ref<Tweener>& current() { return Current<Tweener>::get(); }

    EventList* event(const std::string& name) override;
    /// Enables or disables the tween as `enabled` in the layout says. Without this value, enables the tween only if the layout
    /// lists it under "components".
    void buildParts(LayoutBuilder& builder) override;
    LAYOUT_FIELDS(delay, duration, easing, curve, (style, "plays"), ignoresPause) // "style" is the theme's

protected:
    /// Shows the animation at `amount`, the result of easing: 0 is the start state, 1 the end state. A custom curve can go
    /// beyond them.
    virtual void show(float amount) = 0;
    void updated() override;

private:
    void sample();
    float amountAt(float factor) const;

    float factor_ = 0, waited_ = 0;
    bool forward_ = true;
};

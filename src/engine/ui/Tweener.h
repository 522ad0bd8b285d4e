#pragma once

#include "engine/Layout.h"
#include "engine/ui/Current.h"

/// Base of what changes something of its object little by little. It plays while it is enabled: from when the object
/// is first shown, or, when it has been disabled until then, from when somebody plays it.
class Tweener : public Component
{
public:
    float delay = 0;    // seconds before it starts
    float duration = 1; // seconds; 0: at once
    MEMBER_ENUM(Easing, int32_t, Linear, EaseIn, EaseOut, EaseInOut)
    Easing easing = Easing::Linear;
    /// In the place of the easing: points from time to amount, both from 0 to 1, with the amount also beyond.
    std::vector<Vec2> curve;
    MEMBER_ENUM(Style, int32_t, Once, Loop, PingPong)
    Style style = Style::Once;
    bool ignoresPause = false;

    EventList onFinished; // its main event; only for the style Once

    /// Goes on from where it is, towards its end or back to its beginning.
    void play(bool forward = true);
    /// To its beginning, or, when it plays backward, to its end.
    void reset();
    /// Where it would end, without telling it.
    void finish();
    /// How far it is, from 0 to 1, without the easing.
    float factor() const { return factor_; }

    /// All on an object and below it, from their beginning.
    static void replay(const Ref<GameObject>& object, bool forward = true);

    /// The one whose end is being delivered.
    static const Ref<Tweener>& current() { return Current<Tweener>::get(); }

    EventList* event(const std::string& name) override;
    /// One that is a field of its own waits until somebody plays it, unless the layout file enables it.
    void buildParts(LayoutBuilder& builder) override;
    LAYOUT_FIELDS(delay, duration, easing, curve, (style, "plays"), ignoresPause) // a "style" is one of the theme's

protected:
    /// Shows it at an amount between its beginning, 0, and its end, 1, with the easing.
    virtual void show(float amount) = 0;
    void updated() override;

private:
    void sample();
    float amountAt(float factor) const;

    float factor_ = 0, waited_ = 0;
    bool forward_ = true;
};

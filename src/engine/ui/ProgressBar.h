#pragma once

#include "engine/Layout.h"
#include "engine/ui/Current.h"
#include "engine/ui/Widget.h"

/// Progress bar with a value from 0 to 1.
class ProgressBar : public Component
{
public:
    EventList onChange; // main event: every change of the value

    /// Returns the value. With 2 or more steps(), the value is rounded to the nearest step.
    float value() const;
    /// Sets the value. Calls onChange if value() has changed.
    void setValue(float value) { set(value, true); }
    void setWithoutNotice(float value) { set(value, false); }

    /// Number of possible values from 0 to 1. Less than 2: any value.
    int steps() const { return steps_; }
    void setSteps(int steps);

    MEMBER_ENUM(Direction, int32_t, LeftToRight, RightToLeft, BottomToTop, TopToBottom)
    Direction direction() const { return direction_; }
    void setDirection(Direction direction);
    bool isHorizontal() const { return direction_ == Direction::LeftToRight || direction_ == Direction::RightToLeft; }

    /// The filled part, and the marker at its end.
    Ref<Widget> foreground, thumb;

    /// Returns the bar whose onChange event is being delivered; null otherwise.
    static const Ref<ProgressBar>& current() { return Current<ProgressBar>::get(); }

    EventList* event(const std::string& name) override;
    std::string_view themeName() const override { return "ProgressBar"; }

    LAYOUT_FIELDS((value_, "value"), (steps_, "steps"), (direction_, "direction"))
    void buildParts(LayoutBuilder& builder) override;

protected:
    void created() override;
    /// Updates foreground and thumb to the value.
    virtual void show();
    /// Displays a filled range, with the thumb at its end.
    void showStretch(float from, float to);
    /// Returns the widget behind foreground and thumb.
    Ref<Widget> background() const { return object()->get<Widget>(); }

    void set(float value, bool notify);

private:
    float value_ = 0;
    int steps_ = 0;
    Direction direction_ = Direction::LeftToRight;
};
LAYOUT_COMPILED_ONCE(ProgressBar)

#pragma once

#include "engine/Layout.h"
#include "engine/ui/Current.h"
#include "engine/ui/Widget.h"

/// A bar that is filled from 0 to 1.
class ProgressBar : public Component
{
public:
    EventList onChange; // its main event: the value has changed, by whomever

    /// At the nearest of its steps.
    float value() const;
    /// Tells it, unless it has this value already.
    void setValue(float value) { set(value, true); }
    void setWithoutNotice(float value) { set(value, false); }

    /// Values are at so many places, from 0 to 1; with less than 2, everywhere.
    int steps() const { return steps_; }
    void setSteps(int steps);

    MEMBER_ENUM(Direction, int32_t, LeftToRight, RightToLeft, BottomToTop, TopToBottom)
    Direction direction() const { return direction_; }
    void setDirection(Direction direction);
    bool isHorizontal() const { return direction_ == Direction::LeftToRight || direction_ == Direction::RightToLeft; }

    /// What is filled, and what sits at the end of it.
    Ref<Widget> foreground, thumb;

    /// The one whose change is being delivered.
    static const Ref<ProgressBar>& current() { return Current<ProgressBar>::get(); }

    EventList* event(const std::string& name) override;
    std::string_view themeName() const override { return "ProgressBar"; }

    LAYOUT_FIELDS((value_, "value"), (steps_, "steps"), (direction_, "direction"))
    void buildParts(LayoutBuilder& builder) override;

protected:
    void created() override;
    /// Brings foreground and thumb in line with the value.
    virtual void show();
    /// Shows this part as filled, with the thumb at its end.
    void showStretch(float from, float to);
    /// What foreground and thumb lie on.
    Ref<Widget> background() const { return object()->get<Widget>(); }

    void set(float value, bool notify);

private:
    float value_ = 0;
    int steps_ = 0;
    Direction direction_ = Direction::LeftToRight;
};
LAYOUT_COMPILED_ONCE(ProgressBar)

#pragma once

#include "engine/ui/Tweener.h"

/// Base of the tweens between two values of one kind.
template <class T> class ValueTween : public Tweener
{
public:
    /// What is not set is what its object has when the tween first shows something.
    std::optional<T> from, to;

    virtual T value() const = 0;
    virtual void setValue(T value) = 0;

    /// From the present value, now.
    void playTo(T value, float seconds)
    {
        from = this->value();
        to = value;
        duration = seconds;
        delay = 0;
        style = Style::Once;
        play();
        reset();
    }

    LAYOUT_FIELDS(from, to)

protected:
    void show(float amount) override
    {
        if (!from) from = value();
        if (!to) to = value();
        if constexpr (std::integral<T>)
            setValue(static_cast<T>(std::lround(lerp(static_cast<float>(*from), static_cast<float>(*to), amount))));
        else
            setValue(lerp(*from, *to, amount));
    }
};

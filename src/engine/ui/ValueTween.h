#pragma once

#include "engine/ui/Tweener.h"

/// Base class of tweens between two values of a type.
template <class T> class ValueTween : public Tweener
{
public:
    /// Unset: the object's value when the tween first applies.
    std::optional<T> from, to;

    virtual T value() const = 0;
    virtual void setValue(T value) = 0;

    /// Animates from the current value to `value`, starting now.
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

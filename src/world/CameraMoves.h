#pragma once

#include "engine/ui/TweenPosition.h"
#include "engine/ui/TweenRotation.h"

// Moves of the field's camera, from where it is now.

/// To a place in its parent.
inline void moveTo(const Ref<GameObject>& object, Vec3 place, float seconds, Tweener::Easing easing)
{
    const auto tween = object->getOrAdd<TweenPosition>();
    tween->easing = easing;
    tween->playTo(place, seconds);
}

/// To these degrees about each axis, as the numbers say or on the shortest way.
inline void turnTo(const Ref<GameObject>& object, Vec3 angles, float seconds, Tweener::Easing easing,
                   bool shortest = false)
{
    const auto tween = object->getOrAdd<TweenRotation>();
    tween->easing = easing;
    tween->shortest = shortest;
    tween->playTo(angles, seconds);
}

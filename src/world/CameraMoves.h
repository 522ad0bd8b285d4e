#pragma once

#include "engine/ui/TweenPosition.h"
#include "engine/ui/TweenRotation.h"

// Animated movements of the field camera, from its current state.

/// Moves an object to a local position.
inline void moveTo(const Ref<GameObject>& object, Vec3 place, float seconds, Tweener::Easing easing)
{
    const auto tween = object->getOrAdd<TweenPosition>();
    tween->easing = easing;
    tween->playTo(place, seconds);
}

/// Turns an object to Euler angles in degrees. `shortest`: along the shortest path, instead of interpolating each angle.
inline void turnTo(const Ref<GameObject>& object, Vec3 angles, float seconds, Tweener::Easing easing,
                   bool shortest = false)
{
    const auto tween = object->getOrAdd<TweenRotation>();
    tween->easing = easing;
    tween->shortest = shortest;
    tween->playTo(angles, seconds);
}

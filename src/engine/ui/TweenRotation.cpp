/*
 * Converts between the object's quaternion and Euler angles.
 */
#include "engine/ui/TweenRotation.h"

#include "engine/LayoutBuilder.h"

namespace
{
COMPONENT(TweenRotation)
}

Vec3 TweenRotation::value() const { return object()->rotation().toEuler(); }
void TweenRotation::setValue(Vec3 value) { object()->setRotation(Quat::euler(value)); }

void TweenRotation::show(float amount)
{
    ValueTween::show(amount);
    // Replaces the result of the base class: from 350 to 10 degrees, this goes through 0 instead
    // of 180.
    if (shortest) object()->setRotation(turn(Quat::euler(*from), Quat::euler(*to), amount));
}

#include "engine/ui/TweenRotation.h"

#include "engine/LayoutBuilder.h"

namespace
{
COMPONENT(TweenRotation)
}

Vec3 TweenRotation::value() const { return object()->rotation().toEuler(); }
void TweenRotation::setValue(Vec3 value) { object()->setRotation(Quat::euler(value)); }

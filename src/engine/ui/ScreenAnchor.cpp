/*
 * Moves the object to a point of the screen on activation and after each update, so it follows
 * changes of the screen size.
 */
#include "engine/ui/ScreenAnchor.h"

#include "engine/LayoutBuilder.h"
#include "engine/ui/UIRoot.h"

namespace
{
COMPONENT(ScreenAnchor)
}

void ScreenAnchor::enabled() { afterUpdated(); }

void ScreenAnchor::afterUpdated()
{
    const auto root = UIRoot::find();
    if (!root) return;
    // Must keep the order of Side, whose value is the index.
    constexpr Vec2 sides[] = {{0, 0}, {0, 0.5f}, {0, 1}, {0.5f, 1}, {1, 1}, {1, 0.5f}, {1, 0}, {0.5f, 0}, {0.5f, 0.5f}};
    const Vec2 at = sides[+side];
    const Vec2 pixel{at.x * static_cast<float>(Screen::width()), at.y * static_cast<float>(Screen::height())};
    const Vec2 place = root->fromPixels(pixel + pixelOffset);
    const Vec3 before = object()->worldPosition();
    // Depth is kept, and an unchanged place is not set again.
    if (place != Vec2(before)) object()->setWorldPosition({place.x, place.y, before.z});
}

/*
 * Puts the object on the line from a widget's bounding box to a point, once per call of
 * Reposition().
 */
#include "ui/UIWidgetChain.h"

#include "engine/LayoutBuilder.h"

namespace
{
COMPONENT(UIWidgetChain)
}

void UIWidgetChain::Reposition()
{
    object()->setActive(static_cast<bool>(from));
    if (!from) return;
    const auto corners = from->worldCorners();
    Vec3 low = corners[0], high = corners[0];
    for (const Vec3& corner : corners) {
        low = {std::min(low.x, corner.x), std::min(low.y, corner.y), std::min(low.z, corner.z)};
        high = {std::max(high.x, corner.x), std::max(high.y, corner.y), std::max(high.z, corner.z)};
    }
    // Clamping each axis finds the nearest point of the box: for x from 0 to 100, 130 becomes 100.
    // A point inside the box stays as it is.
    const Vec3 nearest(std::clamp(toWorldPosition.x, low.x, high.x), std::clamp(toWorldPosition.y, low.y, high.y),
                       std::clamp(toWorldPosition.z, low.z, high.z));
    object()->setWorldPosition(lerp(nearest, toWorldPosition, rate));
}

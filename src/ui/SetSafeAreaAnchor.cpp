/*
 * Watches the screen's safe area and shifts the anchor's pixel offset away from the edges it
 * touches. updated() notices a change and schedules ApplySafeArea(), which adds the inset to the
 * offset saved in started().
 */
#include "ui/SetSafeAreaAnchor.h"

#include "core/CoroutineAgent.h"
#include "engine/LayoutBuilder.h"
#include "engine/ui/UIRoot.h"

namespace
{
COMPONENT(SetSafeAreaAnchor)
}

void SetSafeAreaAnchor::started()
{
    anchor = object()->get<ScreenAnchor>();
    if (anchor) pixelOffset = anchor->pixelOffset;
}

void SetSafeAreaAnchor::updated()
{
    if (Screen::safeArea() == lastSafeArea || applies) return;
    // The area is read when the delayed call runs, not when the change is noticed.
    applies = CoroutineAgent::DelaySecondsRoutine({this, [this] { ApplySafeArea(Screen::safeArea()); }}, 0.1f);
}

void SetSafeAreaAnchor::ApplySafeArea(const Rect& area)
{
    // Stored before the early return, so that a missing or centred anchor does not cause repeated
    // requests.
    lastSafeArea = area;
    if (!anchor || anchor->side == ScreenAnchor::Side::Center) return;
    // Inset from each edge that the anchor touches.
    const float right = static_cast<float>(Screen::width()) - area.x1,
                top = static_cast<float>(Screen::height()) - area.y1;
    const std::string side = enumName(anchor->side);
    Vec2 inset;
    if (side.ends_with("Left")) inset.x = area.x0;
    // On a screen 2400 pixels wide with area.x1 at 2300, `right` is 100 and the anchor moves by
    // -100.
    if (side.ends_with("Right")) inset.x = -right;
    if (side.starts_with("Bottom")) inset.y = area.y0;
    if (side.starts_with("Top")) inset.y = -top;
    // Adding to the saved offset keeps repeated calls from accumulating.
    anchor->pixelOffset = pixelOffset + inset;
}

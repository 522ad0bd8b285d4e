/*
 * Answers which object lies under a point of the user interface, and filters the clicks on it.
 * Active areas register in `areas`; topmostAt() gives each one a Height and takes the highest, and
 * reach() and reachedAt() use the same order to tell what is covered. click() makes its area the
 * current one while the handlers run. That is how awaitReply(), called from a handler, finds the
 * area that has to wait. The token and `askedUntil_` then decide in takesClicks() about later
 * clicks.
 */
#include "engine/ui/TouchArea.h"

#include "engine/LayoutBuilder.h"
#include "engine/Time.h"
#include "engine/ui/Control.h"
#include "engine/ui/Current.h"
#include "engine/ui/Panel.h"
#include "engine/ui/SilentTap.h"
#include "engine/ui/TapGuard.h"
#include "engine/ui/TouchHandler.h"
#include "engine/ui/TouchInput.h"
#include "engine/ui/UIRoot.h"
#include "engine/UserActivation.h"

#include <algorithm>

LAYOUT_COMPILED_HERE(TouchArea)

namespace
{
COMPONENT(TouchArea)
constinit std::vector<TouchArea*> areas; // the active ones
} // namespace

void TouchArea::enabled()
{
    // New areas go to the end, and topmostAt() prefers the later one of two areas with equal
    // heights.
    areas.push_back(this);
    reply_.reset(); // the area may be reused for something else
}

void TouchArea::disabled() { std::erase(areas, this); }

// Tests in the object's own coordinates, in which `rect_` is given, instead of using the box from
// worldRect().
bool TouchArea::containsWorld(Vec2 point) const { return rect_.contains(Vec2(object()->fromWorld(Vec3(point)))); }

Ref<TouchArea> TouchArea::on(const Ref<GameObject>& object)
{
    if (const auto area = object->get<TouchArea>()) return area;
    const auto area = object->add<TouchArea>();
    if (const auto widget = object->get<Widget>()) {
        widget->resizesTouchArea = true;
        area->setRect(widget->localRect());
    }
    return area;
}

void TouchArea::click()
{
    if (!takesClicks()) return;
    const Current<TouchArea> current(this);
    bool isHeard = false;
    // Read before the handlers run, because they may change the object.
    const bool isSilent = bool(object()->get<SilentTap>());
    TouchHandler::tellWilling(object(), [&](TouchHandler& handler) {
        isHeard |= !isSilent && dynamic_cast<Control*>(&handler);
        handler.clicked();
    });
    if (isHeard) SilentTap::onOtherTap();
}

bool TouchArea::takesClicks() const
{
    return (!awaitsReply() && !hasJustAsked()) || TouchHandler::takesEveryClick(object());
}

bool TouchArea::hasJustAsked() const { return TouchInput::clock() < askedUntil_; }

// A wait that began at 100 s blocks clicks until 105 s, or until the last copy of the token is
// gone and lock() returns null.
bool TouchArea::awaitsReply() const
{
    constexpr double longest = 5; // seconds
    const auto since = reply_.lock();
    return since && Time::real() - *since < longest;
}

std::shared_ptr<const void> TouchArea::awaitReply()
{
    const auto& clicked = Current<TouchArea>::get();
    // Outside a click there is no area to block, so this token merely says that user input caused
    // the call.
    if (!clicked) return UserActivation::now() ? std::make_shared<int>() : nullptr;
    if (clicked->awaitsReply()) return clicked->reply_.lock(); // one click can send several requests
    struct Awaited
    {
        Ref<TouchArea> area;
        double since;
        ~Awaited()
        {
            if (area) area->askedUntil_ = std::max(area->askedUntil_, TouchInput::clock() + TapGuard::doubleTap);
        }
    };
    const auto awaited = std::make_shared<Awaited>(clicked, Time::real());
    clicked->askedUntil_ = TouchInput::clock() + TapGuard::doubleTap;
    // Points to `since` but owns the whole Awaited, so ~Awaited() starts the delay when the last
    // copy of the token is gone.
    const std::shared_ptr<const double> since(awaited, &awaited->since);
    clicked->reply_ = since;
    return since;
}

// ---- Hit test

namespace
{
/// Drawing order of an area; the highest is on top.
struct Height
{
    // Compared in this order: {2, 1, 3} is above {1, 9, 9}. Zero stands for no panel or no widget
    // and thus ranks lowest.
    size_t panel = 0, widget = 0, below = 0;
    friend auto operator<=>(const Height&, const Height&) = default;
};

/// Returns the widget in `panel` that determines the drawing order of a touch area: the one on `object`, or else the rearmost
/// of its descendants, or else the nearest ancestor.
Ref<Widget> widgetOf(const GameObject& object, const Panel& panel)
{
    auto isIn = [&](const Ref<Widget>& widget) { return widget && widget->panel() == Ref<const Panel>(&panel); };
    if (const auto own = object.get<Widget>(); isIn(own)) return own;
    for (Widget* drawn : panel.widgets())
        if (drawn->object()->isBelow(const_cast<GameObject*>(&object))) return drawn;
    for (auto at = object.parent(); at; at = at->parent())
        if (const auto above = at->get<Widget>(); isIn(above)) return above;
    return nullptr;
}

/// Returns the area's drawing order. None if the area does not contain the point, is clipped there, or is fully transparent.
std::optional<Height> heightOf(const TouchArea& area, Vec2 point, const std::vector<Ref<Panel>>& panels)
{
    if (!area.containsWorld(point)) return std::nullopt;
    Height height;
    // Counts the object and its ancestors, so that a child wins over its parent if both take their
    // order from the same widget.
    for (auto at = area.object(); at; at = at->parent()) ++height.below;
    const auto panel = area.object()->getAbove<Panel>();
    if (!panel) return height;
    if (const auto clip = panel->worldClip(); clip && !clip->contains(point)) return std::nullopt;

    height.panel = static_cast<size_t>(std::ranges::find(panels, panel) - panels.begin()) + 1;
    const auto widget = widgetOf(*area.object(), *panel);
    if ((widget ? widget->finalAlpha() : panel->finalAlpha()) <= 0.001f) return std::nullopt;
    const auto& drawn = panel->widgets();
    if (widget) height.widget = static_cast<size_t>(std::ranges::find(drawn, widget.get()) - drawn.begin()) + 1;
    return height;
}
} // namespace

Ref<GameObject> TouchArea::topmostAt(Vec2 point)
{
    const auto panels = Panel::all();
    Ref<GameObject> topmost;
    Height highest;
    for (const TouchArea* area : areas)
        if (const auto height = heightOf(*area, point, panels); height && (!topmost || *height >= highest)) {
            highest = *height;
            topmost = area->object();
        }
    return topmost;
}

std::optional<Vec2> TouchArea::reachedAt() const
{
    // Without a UIRoot, points cannot be converted to pixels, so each one counts as on the screen.
    const auto isOnScreen = [root = UIRoot::find()](Vec2 point) {
        return !root || Screen::safeArea().contains(root->toPixels(point));
    };
    for (const Vec2 point : samples())
        if (isOnScreen(point) && topmostAt(point) == object()) return point;
    return std::nullopt;
}

Rect TouchArea::worldRect() const
{
    const Vec2 corner(object()->toWorld({rect_.x0, rect_.y0}));
    return Rect{corner.x, corner.y, corner.x, corner.y}.with(Vec2(object()->toWorld({rect_.x1, rect_.y1})));
}

std::vector<Vec2> TouchArea::samples() const
{
    std::vector<Vec2> points;
    // Gives 25 points. In a rectangle from 0 to 100 they are (50, 50), (50, 30), (50, 70) and so
    // on, up to (90, 90).
    for (const float x : {0.5f, 0.3f, 0.7f, 0.1f, 0.9f})
        for (const float y : {0.5f, 0.3f, 0.7f, 0.1f, 0.9f})
            points.emplace_back(object()->toWorld({lerp(rect_.x0, rect_.x1, x), lerp(rect_.y0, rect_.y1, y)}));
    return points;
}

TouchArea::Reach TouchArea::reach(const Rect& part) const
{
    Reach reach{worldRect().common(part), {}};
    const auto panels = Panel::all();
    for (const TouchArea* other : areas) {
        const Rect common = other->worldRect().common(reach.whole);
        if (common.empty() || other == this) continue;
        // The centre of the overlap decides for the whole overlap. If this area has no height
        // there, for example because it is clipped, the empty optional is less than any height,
        // and the other area counts as covering it.
        const auto height = heightOf(*other, common.centre(), panels);
        if (height && height > heightOf(*this, common.centre(), panels)) reach.covered.push_back(common);
    }
    return reach;
}

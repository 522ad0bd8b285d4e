#include "engine/ui/Touch.h"

#include "engine/LayoutBuilder.h"
#include "engine/Time.h"
#include "engine/ui/Current.h"
#include "engine/ui/Panel.h"
#include "engine/ui/UIRoot.h"
#include "engine/ui/UIScrollView.h"

#include <algorithm>

LAYOUT_COMPILED_HERE(TouchArea)

namespace
{
COMPONENT(TouchArea)
constinit std::vector<TouchArea*> areas; // the active ones

constinit Ref<GameObject> selectedObject;

Vec2 toWorld(Vec2 pixel)
{
    const auto root = UIRoot::find();
    return root ? root->fromPixels(pixel) : pixel;
}
} // namespace

// ---- TouchHandler

namespace
{
struct Handler
{
    Ref<Component> component;
    TouchHandler* handler;
};

std::vector<Handler> handlersOn(const Ref<GameObject>& object)
{
    std::vector<Handler> handlers;
    if (!object) return handlers;
    for (const auto& component : object->getAll<Component>())
        if (auto* handler = dynamic_cast<TouchHandler*>(component.get())) handlers.push_back({component, handler});
    return handlers;
}
} // namespace

void TouchHandler::tell(const Ref<GameObject>& object, const Hook& hook)
{
    for (const auto& [component, handler] : handlersOn(object)) // one may switch off or destroy the next
        if (component && component->isActive()) Guard("a touch", [&] { hook(*handler); });
}

void TouchHandler::tellWilling(const Ref<GameObject>& object, const Hook& hook)
{
    if (std::ranges::none_of(handlersOn(object), [](const Handler& h) { return h.handler->refusesTouches(); }))
        tell(object, hook);
}

bool TouchHandler::keepsDrags(const Ref<GameObject>& object)
{
    return std::ranges::any_of(handlersOn(object), [](const Handler& h) { return h.handler->keepsDrags(); });
}

bool TouchHandler::takesEveryClick(const Ref<GameObject>& object)
{
    return std::ranges::any_of(handlersOn(object), [](const Handler& h) { return h.handler->takesEveryClick(); });
}

void TouchHandler::tellScrollView(const Ref<GameObject>& object, const Hook& hook)
{
    const auto view = object ? object->getAbove<UIScrollView>() : nullptr;
    if (view && view->isActive() && view->object() != object) Guard("a touch", [&] { hook(*view); });
}

// ---- TouchArea

void TouchArea::enabled()
{
    areas.push_back(this);
    reply_.reset(); // it shows again, perhaps for something else
}

void TouchArea::disabled() { std::erase(areas, this); }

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
    TouchHandler::tellWilling(object(), [](TouchHandler& handler) { handler.clicked(); });
}

bool TouchArea::takesClicks() const
{
    return (!awaitsReply() && !hasJustAsked()) || TouchHandler::takesEveryClick(object());
}

bool TouchArea::hasJustAsked() const { return Time::real() < askedUntil_; }

bool TouchArea::awaitsReply() const
{
    constexpr double longest = 5; // seconds
    const auto since = reply_.lock();
    return since && Time::real() - *since < longest;
}

std::shared_ptr<const void> TouchArea::awaitReply()
{
    const auto& clicked = Current<TouchArea>::get();
    if (!clicked) return nullptr;
    if (clicked->awaitsReply()) return clicked->reply_.lock(); // one click can ask for several things
    struct Awaited
    {
        Ref<TouchArea> area;
        double since;
        ~Awaited()
        {
            if (area) area->askedUntil_ = std::max(area->askedUntil_, Time::real() + 0.4);
        }
    };
    const auto awaited = std::make_shared<Awaited>(clicked, Time::real());
    clicked->askedUntil_ = awaited->since + 0.5;
    const std::shared_ptr<const double> since(awaited, &awaited->since);
    clicked->reply_ = since;
    return since;
}

// ---- The topmost area

namespace
{
/// Where it is drawn: what comes later lies on top.
struct Height
{
    size_t panel = 0, widget = 0, below = 0;
    friend auto operator<=>(const Height&, const Height&) = default;
};

/// The widget that an area belongs to: on its object, or else the lowest below, or the nearest above.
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

/// None when the area does not show at this point.
std::optional<Height> heightOf(const TouchArea& area, Vec2 point, const std::vector<Ref<Panel>>& panels)
{
    if (!area.containsWorld(point)) return std::nullopt;
    Height height;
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

Ref<GameObject> Touch::objectAt(Vec2 pixel)
{
    const Vec2 point = toWorld(pixel);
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

// ---- Touch

constinit std::vector<std::unique_ptr<Touch>> Touch::all_;
constinit Vec2 Touch::lastPixel_;
std::vector<int> Touch::keysReleased_;
constinit bool Touch::backPressed_ = false, Touch::backReleased_ = false, Touch::backIsTaken_ = false;

Touch::Touch(int id, Vec2 pixel)
    : id(id), pixel_(pixel), pixelBefore_(pixel), start_(pixel), told_(pixel), since_(Time::real()),
      frame_(Time::frame()), pressed_(objectAt(pixel))
{
}

Vec2 Touch::world() const { return toWorld(pixel_); }
float Touch::seconds() const { return static_cast<float>(Time::real() - since_); }

Ref<Touch> Touch::current() { return Current<Touch>::get(); }
std::vector<Ref<Touch>> Touch::all()
{
    std::vector<Ref<Touch>> all;
    for (const auto& touch : all_) all.emplace_back(touch.get());
    return all;
}
Ref<Touch> Touch::find(int id)
{
    const auto found = std::ranges::find_if(all_, [&](const auto& touch) { return touch->id == id; });
    return found == all_.end() ? nullptr : found->get();
}

Vec2 Touch::lastPixel() { return lastPixel_; }
Vec2 Touch::lastWorld() { return toWorld(lastPixel_); }

const Ref<GameObject>& Touch::selected() { return selectedObject; }
void Touch::select(const Ref<GameObject>& object)
{
    if (object == selectedObject) return;
    const auto before = std::exchange(selectedObject, object);
    TouchHandler::tell(before, [](TouchHandler& handler) { handler.selected(false); });
    if (selectedObject == object)
        TouchHandler::tellWilling(object, [](TouchHandler& handler) { handler.selected(true); });
}

bool Touch::backPressed() { return backPressed_; }
bool Touch::backReleased() { return backReleased_; }
bool Touch::takeBackPress()
{
    backIsTaken_ |= backPressed_;
    return std::exchange(backPressed_, false);
}
bool Touch::keyReleased(int key) { return std::ranges::find(keysReleased_, key) != keysReleased_.end(); }

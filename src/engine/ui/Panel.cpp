#include "engine/ui/Panel.h"

#include "engine/Frame.h"
#include "engine/LayoutBuilder.h"
#include "engine/ui/UIRoot.h"

#include <algorithm>

namespace
{
COMPONENT(Panel)

constinit std::vector<Panel*> panels; // the active ones
constinit std::vector<Action> requests;

/// The layout step of the frame.
void layOutAll()
{
    constexpr int rounds = 8; // what is not settled then swings for ever
    for (int round = 0; round < rounds; ++round) {
        bool changed = !requests.empty();
        for (const Action& action : std::exchange(requests, {})) Guard("layout", [&] { action(); });
        for (const auto& panel : Panel::all()) changed |= panel && panel->layOut();
        if (!changed) break;
    }
    for (const auto& panel : Panel::all())
        if (panel) panel->rebuild();
}
const bool joined = (Frame::join(Frame::Phase::Layout, Action(layOutAll)), true);
} // namespace

void RequestLayout(Action action)
{
    if (std::find(requests.begin(), requests.end(), action) == requests.end()) requests.push_back(std::move(action));
}

std::vector<Ref<Panel>> Panel::all()
{
    std::vector<Panel*> sorted = panels;
    std::stable_sort(sorted.begin(), sorted.end(), [](Panel* a, Panel* b) { return a->depth_ < b->depth_; });
    return {sorted.begin(), sorted.end()};
}

void Panel::enabled()
{
    panels.push_back(this);
    // Widgets that are active already belong to the panel above.
    for (const auto& widget : object()->getAllBelow<Widget>())
        if (widget->isActive()) widget->joinPanel();
}

void Panel::disabled()
{
    std::erase(panels, this);
    for (Widget* widget : std::exchange(widgets_, {})) widget->panel_ = nullptr;
    batches_.clear();
}

void Panel::setAlpha(float alpha)
{
    alpha_ = alpha;
    for (Widget* widget : widgets_) widget->markChanged();
}

float Panel::finalAlpha() const
{
    const auto parent = object()->parent();
    const auto above = parent ? parent->getAbove<Panel>() : nullptr;
    return above ? alpha_ * above->finalAlpha() : alpha_;
}

// ---- Clipping

Vec2 Panel::viewSize() const
{
    if (clips_) return viewSize_;
    if (const auto root = UIRoot::find())
        return {static_cast<float>(root->activeWidth()), static_cast<float>(root->activeHeight())};
    return {static_cast<float>(Screen::width()), static_cast<float>(Screen::height())};
}

void Panel::setView(Vec2 centre, Vec2 size)
{
    viewCentre_ = centre;
    viewSize_ = size;
}

Rect Panel::clipRect() const
{
    const Vec2 centre = viewCentre_ + clipOffset_, half = viewSize() * 0.5f;
    return {centre.x - half.x, centre.y - half.y, centre.x + half.x, centre.y + half.y};
}

std::optional<Rect> Panel::worldClip() const
{
    std::optional<Rect> clip;
    if (clips_) {
        const Rect local = clipRect();
        const Vec2 corner(object()->toWorld({local.x0, local.y0}));
        clip = Rect{corner.x, corner.y, corner.x, corner.y}.with(Vec2(object()->toWorld({local.x1, local.y1})));
    }
    const auto parent = object()->parent();
    if (const auto above = parent ? parent->getAbove<Panel>() : nullptr)
        if (const auto outer = above->worldClip()) return clip ? clip->common(*outer) : *outer;
    return clip;
}

Vec2 Panel::constrainOffset(const Rect& bounds) const
{
    const Rect view = clipRect();
    auto offset = [](float low, float high, float viewLow, float viewHigh) {
        if (high - low <= viewHigh - viewLow) // it fits: keep it inside
            return low < viewLow ? viewLow - low : high > viewHigh ? viewHigh - high : 0.0f;
        return low > viewLow ? viewLow - low : high < viewHigh ? viewHigh - high : 0.0f; // keep the view filled
    };
    return {offset(bounds.x0, bounds.x1, view.x0, view.x1), offset(bounds.y0, bounds.y1, view.y0, view.y1)};
}

// ---- Widgets

void Panel::add(Widget& widget)
{
    widgets_.push_back(&widget);
    unsorted_ = true;
}

void Panel::remove(Widget& widget)
{
    std::erase(widgets_, &widget);
    changed_ = true;
}

bool Panel::layOut()
{
    bool changed = false;
    for (size_t i = 0; i < widgets_.size(); ++i) {
        Widget& widget = *widgets_[i];
        changed |= widget.updateAnchors();
        const bool wasChanged = std::exchange(widget.changed_, false);
        Guard("layOut", [&] { widget.layOut(); });
        widget.settled();
        changed |= widget.changed_;
        widget.changed_ |= wasChanged;
    }
    return changed;
}

void Panel::rebuild()
{
    if (std::exchange(unsorted_, false)) {
        auto byDepth = [](const Widget* a, const Widget* b) { return a->depth_ < b->depth_; };
        if (!std::is_sorted(widgets_.begin(), widgets_.end(), byDepth))
            std::stable_sort(widgets_.begin(), widgets_.end(), byDepth);
        changed_ = true;
    }
    for (Widget* widget : widgets_) {
        const float alpha = widget->finalAlpha();
        if (std::exchange(widget->changed_, false) || alpha != widget->filledAlpha_) {
            widget->filledAlpha_ = alpha;
            widget->geometry_.clear();
            if (alpha > 0.001f)
                Guard("fill", [&] {
                    widget->fill(widget->geometry_);
                    widget->onPostFill(*widget, 0, widget->geometry_);
                });
            changed_ = true;
        }
        if (const uint64_t version = widget->object()->placeVersion(); version != widget->placeVersion_) {
            widget->placeVersion_ = version;
            changed_ = true;
        }
    }
    if (!std::exchange(changed_, false)) return;

    ++version_;
    batches_.clear();
    for (Widget* widget : widgets_) {
        if (widget->geometry_.vertices.empty()) continue;
        const auto picture = widget->picture();
        if (batches_.empty() || batches_.back().picture != picture) batches_.push_back({picture, {}});
        auto& vertices = batches_.back().vertices;
        // Everything on a widget moves alike: three points tell how.
        auto place = [&](float x, float y) { return Vec2(object()->fromWorld(widget->object()->toWorld({x, y}))); };
        const Vec2 origin = place(0, 0), right = place(1, 0) - origin, up = place(0, 1) - origin;
        for (Vertex vertex : widget->geometry_.vertices) {
            vertex.position = origin + right * vertex.position.x + up * vertex.position.y;
            vertices.push_back(vertex);
        }
    }
}

std::optional<Rect> widgetBounds(const Ref<GameObject>& relativeTo, const Ref<GameObject>& below, bool alsoInactive)
{
    std::optional<Rect> bounds;
    for (const auto& widget : below->getAllBelow<Widget>(alsoInactive))
        for (const Vec3 corner : widget->worldCorners()) {
            const Vec2 p(relativeTo ? relativeTo->fromWorld(corner) : corner);
            bounds = bounds ? bounds->with(p) : Rect{p.x, p.y, p.x, p.y};
        }
    return bounds;
}

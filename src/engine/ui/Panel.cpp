/*
 * Keeps the active UI panels, lays out their widgets, merges the widgets' quads into batches and
 * hands these to the renderer. In the layout phase, layOutAll() repeats layOut() over the panels
 * until nothing changes or the round limit is reached, then calls rebuild(), which refills changed
 * widgets and reassembles each panel's vertices in depth order. drawAll() turns the batches into
 * draw calls with the current matrix and clip, so moving a panel together with its contents needs
 * no new vertices. Panels and widgets are listed as raw pointers, so they must leave these lists
 * before they are destroyed.
 */
#include "engine/ui/Panel.h"

#include "engine/ContentLimits.h"
#include "engine/Frame.h"
#include "engine/LayoutBuilder.h"
#include "engine/render/Renderer.h"
#include "engine/ui/UIRoot.h"

#include <algorithm>

LAYOUT_COMPILED_HERE(Panel)

namespace
{
COMPONENT(Panel)

constinit std::vector<Panel*> panels; // the active ones
constinit std::vector<Action> requests;

/// Panels in the order of the layout pass. The list is not sorted again when a depth changes, because name tags often change
/// theirs.
constinit std::vector<Ref<Panel>> layoutOrder;
constinit bool isOrdered = false;

const std::vector<Ref<Panel>>& panelsToLayOut()
{
    // Enabling or disabling a panel clears the flag, so the next call sorts afresh. A loop already
    // running over the list is not disturbed, because the vector is reassigned here and not in
    // enabled() or disabled().
    if (!std::exchange(isOrdered, true)) layoutOrder = Panel::all();
    return layoutOrder;
}

/// Lays out the active panels in one or more passes, then updates their geometry.
void layOutAll()
{
    constexpr int rounds = 8; // limit for layouts that never settle
    for (int round = 0; round < rounds; ++round) {
        bool changed = !requests.empty();
        // The queue is emptied before the actions run, so a request made by an action lands in the
        // new queue and is handled in the next round. After the last round, it waits for the next
        // call.
        for (const Action& action : std::exchange(requests, {})) Guard("layout", [&] { action(); });
        for (const auto& panel : panelsToLayOut()) changed |= panel && panel->layOut();
        if (!changed) break;
    }
    for (const auto& panel : panelsToLayOut())
        if (panel) panel->rebuild();
}
const bool joinedLayout = (Frame::join(Frame::Phase::Layout, Action(layOutAll)), true);

/// Whether a scale factor is 1, or -1 (mirrored).
bool isUnit(float along) { return std::abs(std::abs(along) - 1) < 0.001f; }
} // namespace

void RequestLayout(Action action)
{
    if (std::find(requests.begin(), requests.end(), action) == requests.end()) requests.push_back(std::move(action));
}

int Panel::depthOf(const Ref<GameObject>& object)
{
    const auto panel = object->getAbove<Panel>();
    return panel ? panel->depth() : 0;
}

std::vector<Ref<Panel>> Panel::all()
{
    std::vector<Panel*> sorted = panels;
    // The sort is stable, so panels of equal depth keep the order in which they were enabled.
    std::stable_sort(sorted.begin(), sorted.end(), [](Panel* a, Panel* b) { return a->depth_ < b->depth_; });
    return {sorted.begin(), sorted.end()};
}

void Panel::enabled()
{
    // The static initializer registers the camera once, when the first panel is enabled. That one
    // camera draws all panels.
    static const bool drawn = (Renderer::addCamera(Renderer::Camera(&drawAll)), true);
    static_cast<void>(drawn);
    panels.push_back(this);
    isOrdered = false;
    // Move active widgets from the parent panel to this one.
    for (const auto& widget : object()->getAllBelow<Widget>())
        if (widget->isActive()) widget->joinPanel();
}

void Panel::disabled()
{
    std::erase(panels, this);
    isOrdered = false;
    for (Widget* widget : std::exchange(widgets_, {})) widget->panel_ = nullptr;
    batches_.clear();
    shown_ = {};
}

// Marks no widget as changed. rebuild() notices the new alpha by comparing each widget's final
// alpha with the one it was last filled with.
void Panel::setAlpha(float alpha)
{
    alpha_ = alpha;
    ++Widget::alphaChanges;
}

float Panel::finalAlpha() const { return alpha_ * Widget::alphaAbove(*object()); }

// ---- Clipping

Vec2 Panel::viewSize() const
{
    constexpr float most = ContentLimits::largestView;
    if (clips_) return {within(viewSize_.x, 0, most), within(viewSize_.y, 0, most)};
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
        // Extending the rectangle from one corner to the opposite one keeps x0 <= x1 even if the
        // panel is mirrored and the corners swap sides.
        clip = Rect{corner.x, corner.y, corner.x, corner.y}.with(Vec2(object()->toWorld({local.x1, local.y1})));
    }
    const auto parent = object()->parent();
    if (const auto above = parent ? parent->getAbove<Panel>() : nullptr)
        if (const auto outer = above->worldClip()) return clip ? clip->common(*outer) : *outer;
    return clip;
}

// With a view from 0 to 100, bounds from -10 to 30 fit and give 10, while 20 to 60 give 0. Bounds
// from 10 to 210 are larger than the view and give -10, which closes the gap at the low edge; -50
// to 150 already fill it and give 0.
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
    // The cached placement is relative to a panel, so the version noted with it is dropped when
    // the widget joins another one.
    widget.placeVersion_ = 0;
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
    // Uses an index because a widget's layout may add widgets, and push_back() would invalidate
    // iterators. Widgets added this way are laid out in the same pass.
    for (size_t i = 0; i < widgets_.size(); ++i) {
        Widget& widget = *widgets_[i];
        changed |= widget.updateAnchors();
        // The flag is cleared to find out whether layOut() or settled() sets it, as only new
        // changes call for another pass. The old value is merged back below, otherwise rebuild()
        // would miss an earlier change.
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
        // The exchange comes first so that the flag is cleared even if the alpha differs too. At
        // an alpha near 0 the geometry stays empty, and the widget is left out of the batches.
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
        // The compound assignment does not short-circuit: place() must run for every widget, since
        // addToBatches() reads the placement it stores.
        changed_ |= place(*widget);
    }
    if (!std::exchange(changed_, false)) return;

    ++version_;
    batches_.clear();
    quads_.vertices.clear();
    size_t count = 0;
    for (const Widget* widget : widgets_) count += widget->geometry_.vertices.size();
    quads_.vertices.reserve(count); // avoids repeated reallocation
    for (const Widget* widget : widgets_)
        if (!widget->geometry_.vertices.empty()) addToBatches(*widget);
    quads_.changed();
}

// Transforms three points to get the widget's origin and axes in the panel's space. For an origin
// of (10, 5) and a scale of 2, the axes are (2, 0) and (0, 2), and addToBatches() moves the vertex
// (3, 4) to (16, 13). A new version with the same relative transform returns false, as when panel
// and widget move together.
bool Panel::place(Widget& widget) const
{
    const GameObject &object = *widget.object(), *panel = this->object().get();
    if (const uint64_t version = object.placeVersion(); std::exchange(widget.placeVersion_, version) == version)
        return false;
    auto point = [&](float x, float y) { return Vec2(object.toSpaceOf(panel, {x, y})); };
    const Vec2 origin = point(0, 0);
    const Widget::Placement now{origin, point(1, 0) - origin, point(0, 1) - origin};
    return std::exchange(widget.placement_, now) != now;
}

void Panel::addToBatches(const Widget& widget)
{
    const auto& [origin, right, up] = widget.placement_;
    const Held<Picture> picture = widget.picture();
    const bool upright = isUnit(right.x) && isUnit(up.y);
    auto& vertices = quads_.vertices;
    // Only the last batch can be extended, because reordering would break the depth order.
    // Pictures in the order A, B, A therefore take three batches.
    if (batches_.empty() || batches_.back().picture != picture || batches_.back().upright != upright)
        batches_.push_back({picture, vertices.size(), 0, upright});
    for (const Vertex& vertex : widget.geometry_.vertices)
        vertices.push_back({origin + right * vertex.position.x + up * vertex.position.y, vertex.uv, vertex.color});
    batches_.back().vertexCount = vertices.size() - batches_.back().firstVertex;
}

const std::vector<Rect>& Panel::shown()
{
    const uint64_t placeVersion = object()->placeVersion();
    const auto clip = worldClip();
    // Place and clip are compared as well, because moving the panel or its clip offset does not by
    // itself raise version_.
    if (shown_.version == version_ && shown_.placeVersion == placeVersion && shown_.clip == clip) return shown_.rects;
    shown_ = {version_, placeVersion, clip, {}};
    for (const Widget* widget : widgets_) {
        const auto corners = widget->worldCorners();
        Rect rect{corners[0].x, corners[0].y, corners[2].x, corners[2].y};
        if (clip) rect = rect.common(*clip);
        if (!rect.empty() && widget->isVisible()) shown_.rects.push_back(rect);
    }
    return shown_.rects;
}

void Panel::drawAll(DrawList& list)
{
    const auto root = UIRoot::find();
    if (!root) return;
    list.order = 100; // in front of the 3D world
    const float pixel = root->pixelSizeAdjustment();
    const Vec3 middle = root->object()->worldPosition();
    // Maps the screen to the range -1 to 1 around the root. With 1000 pixels and an adjustment of
    // 0.5, the scale is 2 / 500 = 0.004, so a point 250 units to the right lands at 1. The zero
    // flattens z, which leaves the order to the calls.
    const Vec3 scale(2 / (pixel * static_cast<float>(Screen::width())),
                     2 / (pixel * static_cast<float>(Screen::height())), 0);
    list.camera = Matrix::scaleAndMove(scale, -middle * scale);

    for (const auto& panel : all()) {
        DrawCall call;
        // The call points into the panel, so the panel must outlive the use of the list.
        call.quads = &panel->quads_;
        call.place = Matrix::toWorld(*panel->object());
        if (const auto clip = panel->worldClip()) {
            const Vec2 low = root->toPixels({clip->x0, clip->y0}), high = root->toPixels({clip->x1, clip->y1});
            call.clip = Rect{low.x, low.y, high.x, high.y};
        }
        // batch.upright covers only the step from widget to panel, so the step from panel to world
        // is checked here.
        const bool upright = isUnit(call.place.columns[0]) && isUnit(call.place.columns[5]);
        for (const Batch& batch : panel->batches_) {
            call.picture = batch.picture;
            call.firstVertex = batch.firstVertex;
            call.vertexCount = batch.vertexCount;
            call.onWholePixels = upright && batch.upright;
            list.calls.push_back(call);
        }
    }
}

// Recursive. Without `relativeTo` the result is in world space, and it is empty if nothing counts.
// The clipping test applies to children, so a clipping panel on `below` itself is still measured
// by its contents.
std::optional<Rect> widgetBounds(const Ref<GameObject>& relativeTo, const Ref<GameObject>& below, bool alsoInactive)
{
    std::optional<Rect> bounds;
    auto add = [&](Vec3 world) {
        const Vec2 p(relativeTo ? relativeTo->fromWorld(world) : world);
        bounds = bounds ? bounds->with(p) : Rect{p.x, p.y, p.x, p.y};
    };
    for (const auto& widget : below->getAll<Widget>()) {
        if (!alsoInactive && !widget->isEnabled()) continue;
        // Applies the anchors first, so that the corners are current even before the layout pass.
        // This can resize the widgets being measured.
        widget->updateAnchors();
        for (const Vec3 corner : widget->worldCorners()) add(corner);
    }
    for (const auto& child : below->children()) {
        if (!alsoInactive && !child->isOn()) continue;
        if (const auto panel = child->get<Panel>(); panel && panel->clips()) {
            const Rect view = panel->clipRect(); // clipped contents do not count
            add(child->toWorld({view.x0, view.y0}));
            add(child->toWorld({view.x1, view.y1}));
            continue;
        }
        const auto inner = widgetBounds(relativeTo, child, alsoInactive);
        if (inner) bounds = bounds ? bounds->with({inner->x0, inner->y0}).with({inner->x1, inner->y1}) : inner;
    }
    return bounds;
}

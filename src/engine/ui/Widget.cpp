/*
 * Keeps a widget's size, place, colour and panel membership consistent. Sizes set from outside get
 * the aspect ratio in setSize(), then pass through resizeTo(), which clamps them and refits the
 * touch area; reading a size first runs settle(). Anchors turn the rectangles of other objects
 * into a size and a position in the parent's space, and use the same setSize(). Final alphas are
 * cached in each widget, and one counter shared by all widgets invalidates them together.
 * enabled() joins the panel above, and disabled() leaves it.
 */
#include "engine/ui/Widget.h"

#include "engine/LayoutBuilder.h"
#include "engine/ui/Panel.h"
#include "engine/ui/TouchArea.h"
#include "engine/ui/UIRoot.h"

LAYOUT_COMPILED_HERE(Widget)

Widget::Widget() = default;
Widget::~Widget() = default;

// ---- Size and position

const Widget& Widget::settled() const
{
    // settle() may read width() or height(), which lead back here. The flag ends that recursion:
    // nested calls get the size as it stands.
    if (!settling_) {
        auto& self = const_cast<Widget&>(*this);
        self.settling_ = true;
        Guard("settle", [&] { self.settle(); });
        self.settling_ = false;
    }
    return *this;
}

void Widget::setSize(int width, int height)
{
    // The ratio is width by height. With a ratio of 2, BasedOnWidth turns 200 x 50 into 200 x 100,
    // and BasedOnHeight turns it into 100 x 50.
    if (aspect_ == Aspect::BasedOnWidth) height = static_cast<int>(std::lround(static_cast<float>(width) / ratio_));
    if (aspect_ == Aspect::BasedOnHeight) width = static_cast<int>(std::lround(static_cast<float>(height) * ratio_));
    resizeTo(width, height);
}

void Widget::resizeTo(int width, int height)
{
    width = std::max(width, 0);
    height = std::max(height, 0);
    // An unchanged size stops here, so that repeated calls, such as those from the anchors, do not
    // make the geometry outdated.
    if (width == width_ && height == height_) return;
    width_ = width;
    height_ = height;
    markChanged();
    fitTouchArea();
}

void Widget::fitTouchArea()
{
    if (!resizesTouchArea || !object()) return;
    if (const auto area = object()->get<TouchArea>()) area->setRect(localRect());
}

void Widget::setAspect(Aspect aspect, float ratio)
{
    aspect_ = aspect;
    // setSize() divides by the ratio, so it must stay above zero.
    ratio_ = std::max(ratio, 0.001f);
    setSize(width_, height_);
}

void Widget::setPivot(Pivot pivot)
{
    if (pivot == pivot_) return;
    const Vec2 before = pivotOffset();
    pivot_ = pivot;
    const Vec2 moved = pivotOffset() - before;
    // From Center to TopLeft the pivot offset goes from 0.5, 0.5 to 0, 1. For a widget of 100 x 40
    // the object thus moves by -50, 20, before its scale and rotation apply.
    const Vec3 offset(moved.x * static_cast<float>(width()), moved.y * static_cast<float>(height()));
    object()->setPosition(object()->position() + object()->rotation() * (offset * object()->scale()));
    markChanged();
    fitTouchArea();
}

Vec2 Widget::pivotOffset(Pivot pivot)
{
    // The enum runs row by row from the top, three to a row. Right is 5: column 2 gives x = 1, and
    // row 1 gives y = 0.5.
    return {static_cast<float>(+pivot % 3) / 2, 1 - static_cast<float>(+pivot / 3) / 2};
}

Rect Widget::localRect() const
{
    const Vec2 pivot = pivotOffset();
    const float w = static_cast<float>(width()), h = static_cast<float>(height());
    return {-pivot.x * w, -pivot.y * h, (1 - pivot.x) * w, (1 - pivot.y) * h};
}

std::array<Vec3, 4> Widget::localCorners() const
{
    const Rect r = localRect();
    return {Vec3(r.x0, r.y0), Vec3(r.x0, r.y1), Vec3(r.x1, r.y1), Vec3(r.x1, r.y0)};
}

std::array<Vec3, 4> Widget::worldCorners() const
{
    auto corners = localCorners();
    for (Vec3& corner : corners) corner = object()->toWorld(corner);
    return corners;
}

void Widget::setDrawRegion(const Rect& region)
{
    if (region == drawRegion_) return;
    drawRegion_ = region;
    markChanged();
}

Rect Widget::drawingRect() const
{
    const Rect r = localRect();
    return {lerp(r.x0, r.x1, drawRegion_.x0), lerp(r.y0, r.y1, drawRegion_.y0), lerp(r.x0, r.x1, drawRegion_.x1),
            lerp(r.y0, r.y1, drawRegion_.y1)};
}

// ---- Anchors

void Widget::setAnchors(const Anchors& anchors)
{
    anchors_ = anchors;
    updateAnchors();
}

bool Widget::isAnchored() const
{
    auto set = [](const Anchor& a) { return a.target || !a.to.empty(); };
    return set(anchors_.left) || set(anchors_.right) || set(anchors_.bottom) || set(anchors_.top);
}

namespace
{
/// Returns the rectangle of an anchor's target, in the space of `relativeTo`; null: in world space.
Rect anchorRect(const GameObject& target, const Ref<GameObject>& relativeTo)
{
    Rect rect;
    if (const auto widget = target.get<Widget>()) {
        rect = widget->localRect();
    } else if (const auto panel = target.get<Panel>(); panel && panel->clips()) {
        rect = panel->clipRect();
    } else if (const auto root = target.get<UIRoot>()) {
        const float w = static_cast<float>(root->activeWidth()) / 2, h = static_cast<float>(root->activeHeight()) / 2;
        rect = {-w, -h, w, h};
    }
    if (relativeTo.get() == &target) return rect; // the usual case, for example a label on its button
    auto place = [&](float x, float y) {
        const Vec3 world = target.toWorld({x, y});
        return Vec2(relativeTo ? relativeTo->fromWorld(world) : world);
    };
    const Vec2 corner = place(rect.x0, rect.y0);
    return Rect{corner.x, corner.y, corner.x, corner.y}.with(place(rect.x1, rect.y1));
}
} // namespace

bool Widget::updateAnchors()
{
    if (!isAnchored()) return false;
    const Ref<GameObject> parent = object()->parent();
    const Vec2 place(object()->position());
    const Rect own = localRect();
    Rect rect{own.x0 + place.x, own.y0 + place.y, own.x1 + place.x, own.y1 + place.y}; // in the parent's space

    auto edge = [&](Anchor& anchor, bool horizontal, float& value) {
        // A named target is looked up once and then kept in the anchor; a name that is not found
        // is tried again at the next call. Names of other objects are searched from the parent
        // upwards, so the nearest match wins.
        if (!anchor.target && !anchor.to.empty()) {
            if (anchor.to == "parent")
                anchor.target = parent;
            else if (anchor.to == "root")
                anchor.target = UIRoot::find() ? UIRoot::find()->object() : nullptr;
            else
                for (auto at = parent; at && !anchor.target; at = at->parent()) anchor.target = at->find(anchor.to);
        }
        if (!anchor.target) return false;
        const Rect target = anchorRect(*anchor.target, parent);
        const float from = horizontal ? target.x0 : target.y0, to = horizontal ? target.x1 : target.y1;
        // Rounds to whole units. On a target from -100 to 100, relative 1 with offset -8 gives 92.
        value = std::floor(lerp(from, to, anchor.relative) + static_cast<float>(anchor.offset) + 0.5f);
        return true;
    };
    // One anchored edge of a pair moves the widget; two stretch it.
    const float w = rect.width(), h = rect.height();
    const bool left = edge(anchors_.left, true, rect.x0), right = edge(anchors_.right, true, rect.x1);
    const bool bottom = edge(anchors_.bottom, false, rect.y0), top = edge(anchors_.top, false, rect.y1);
    if (left && !right) rect.x1 = rect.x0 + w;
    if (right && !left) rect.x0 = rect.x1 - w;
    if (bottom && !top) rect.y1 = rect.y0 + h;
    if (top && !bottom) rect.y0 = rect.y1 - h;

    const int oldWidth = width_, oldHeight = height_;
    const uint64_t oldPlace = object()->placeVersion();
    setSize(static_cast<int>(std::lround(rect.width())), static_cast<int>(std::lround(rect.height())));
    // The object sits at the widget's pivot, so its position is the point of the rectangle at the
    // pivot offset.
    const Vec2 pivot = pivotOffset();
    object()->setPosition({lerp(rect.x0, rect.x1, pivot.x), lerp(rect.y0, rect.y1, pivot.y), object()->position().z});
    return width_ != oldWidth || height_ != oldHeight || object()->placeVersion() != oldPlace;
}

// ---- Appearance

void Widget::setDepth(int depth)
{
    if (depth == depth_) return;
    depth_ = depth;
    markChanged();
    if (panel_) panel_->unsorted_ = true;
}

void Widget::setColor(Color color)
{
    if (color == color_) return;
    // Children multiply this alpha into their own, so their cached values become outdated too.
    // Other colour changes keep the caches.
    if (color.a != color_.a) ++alphaChanges;
    color_ = color;
    markChanged();
}

// Starts above the initial alphaVersion_ of 0, so the first finalAlpha() of a widget computes its
// value.
uint32_t Widget::alphaChanges = 1;

float Widget::finalAlpha() const
{
    if (std::exchange(alphaVersion_, alphaChanges) != alphaChanges) {
        const auto object = this->object(), panel = panel_ ? panel_->object() : nullptr;
        if (!panel || panel == object) {
            const auto own = object->get<Panel>();
            finalAlpha_ = color_.a * (own ? own->finalAlpha() : alphaAbove(*object));
        } else { // faster: there is no other panel in between
            auto at = object->parent();
            Ref<Widget> widget = at->get<Widget>();
            for (; !widget && at != panel; widget = at->get<Widget>()) at = at->parent();
            finalAlpha_ = color_.a * (widget ? widget->finalAlpha() : panel_->finalAlpha());
        }
    }
    return finalAlpha_;
}

float Widget::alphaAbove(const GameObject& object)
{
    for (Ref<GameObject> at = object.parent(); at; at = at->parent()) {
        // Asked before the panel, because a widget's final alpha already includes that of a panel
        // on the same object.
        if (const auto widget = at->get<Widget>()) return widget->finalAlpha();
        if (const auto panel = at->get<Panel>()) return panel->finalAlpha();
    }
    return 1;
}

void Widget::markChanged() { changed_ = true; }

// ---- Panel membership

void Widget::enabled()
{
    joinPanel();
    updateAnchors();
    markChanged();
    // resizeTo() refits the touch area only when the size changes, so an unchanged widget needs
    // this call.
    fitTouchArea();
}

void Widget::disabled()
{
    if (panel_) panel_->remove(*this);
    // joinPanel() does nothing if the panel is the same as before. Without this reset, a widget
    // enabled again would not be added.
    panel_ = nullptr;
}

void Widget::parentChanged() { joinPanel(); }

void Widget::joinPanel()
{
    // Must come before the early return: even under the same panel, a new parent can bring other
    // widgets whose alpha counts.
    ++alphaChanges;
    const Ref<Panel> above = object()->getAbove<Panel>();
    if (above == panel_) return;
    if (panel_) panel_->remove(*this);
    panel_ = above;
    if (panel_) panel_->add(*this);
}

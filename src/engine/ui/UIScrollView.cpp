/*
 * Scrolls a panel's contents by moving the panel's object and shifting its clip offset the
 * opposite way, so that the visible window stays in place. Drags, the wheel, scroll bars and
 * direct calls end in moveTo(), which also updates the touch area and the bars. During a press,
 * dragged() moves the contents and updated() measures the speed; after the release, updated() lets
 * the momentum run out, and Spring() carries out springTo(). The contents' bounds are cached in
 * bounds_, which must be reset when widgets change.
 */
#include "engine/ui/UIScrollView.h"

#include "engine/LayoutBuilder.h"
#include "engine/Time.h"
#include "engine/ui/Sprite.h"
#include "engine/ui/Touch.h"
#include "engine/ui/TouchArea.h"

LAYOUT_COMPILED_HERE(UIScrollView)

namespace
{
COMPONENT(UIScrollView)
TEMPLATE("UI/ScrollView.prefab", UIScrollView)

constexpr float longestStep = 0.1f; // seconds; limits the movement after a long frame
} // namespace

// ---- Contents

Rect UIScrollView::bounds()
{
    // Scrolling does not invalidate this cache: it moves the object, and the bounds are relative
    // to it.
    if (!bounds_) bounds_ = widgetBounds(object(), object()).value_or(Rect());
    return *bounds_;
}

void UIScrollView::contentsChanged()
{
    bounds_.reset();
    // A view that is still at its start is aligned there again; otherwise the place that was
    // scrolled to is kept.
    isAtStart_ ? resetPosition() : updateScrollBars();
}

float UIScrollView::growAround(const Ref<Widget>& text, Vec2 middle, float least, float most)
{
    constexpr float tails = 6; // descenders below the last line
    const float whole = static_cast<float>(text->height()) + tails;
    const float height = std::min(whole, most), width = panel()->viewSize().x;
    // Puts the view's top left corner at the object's origin; the frame is then moved so that the
    // view is centred on `middle`. A text 100 high needs 106, so with `most` 80 the view is 80
    // high and scrolls.
    panel()->setView({width / 2, -height / 2}, {width, height});
    object()->parent()->setPosition(Vec3(middle + Vec2{-width / 2, height / 2}));
    text->object()->setPosition({});
    if (whole > height) resetPosition();
    return std::max(height, least);
}

bool UIScrollView::canMoveHorizontally() const
{
    return movement == Movement::Horizontal || movement == Movement::Unrestricted ||
           (movement == Movement::Custom && customMovement.x != 0);
}

bool UIScrollView::canMoveVertically() const
{
    return movement == Movement::Vertical || movement == Movement::Unrestricted ||
           (movement == Movement::Custom && customMovement.y != 0);
}

bool UIScrollView::shouldMove()
{
    if (!disableDragIfFits || !panel()->clips()) return true;
    const Rect contents = bounds(), view = panel()->clipRect();
    return (canMoveHorizontally() && contents.width() > view.width()) ||
           (canMoveVertically() && contents.height() > view.height());
}

// ---- Scrolling

void UIScrollView::moveBy(Vec2 units) { moveTo(Vec2(object()->position()) + units); }

void UIScrollView::moveTo(Vec2 position)
{
    // resetPosition() sets this again after its own move.
    isAtStart_ = false;
    // Rounding to 1/16 unit is exact in floating point, so that the view does not drift.
    position = {std::round(position.x * 16) / 16, std::round(position.y * 16) / 16};
    const Vec3 before = object()->position();
    object()->setPosition({position.x, position.y, before.z});
    // Uses the rounded movement, so that object and clip offset cancel out exactly; otherwise the
    // window would creep.
    panel()->setClipOffset(panel()->clipOffset() - (position - Vec2(before)));
    if (const auto area = object()->get<TouchArea>()) area->setRect(panel()->clipRect());
    updateScrollBars();
}

void UIScrollView::setDragAmount(float x, float y, bool updatesScrollBars)
{
    stop();
    bounds_.reset();
    const Rect contents = bounds(), view = panel()->clipRect();
    // Distances between matching edges at both ends of the range. y counts from the top: with
    // contents from -500 to 0 and a view from -240 to 0, first.y is 0 and last.y is -260, so y =
    // 0.5 moves the contents up by 130.
    const Vec2 first{contents.x0 - view.x0, contents.y1 - view.y1}, last{contents.x1 - view.x1, contents.y0 - view.y0};
    const Vec2 move{canMoveHorizontally() ? -std::round(lerp(first.x, last.x, x)) : 0,
                    canMoveVertically() ? -std::round(lerp(first.y, last.y, y)) : 0};
    // Set for calls from scrollBarMoved(), so that moving the contents does not write back to the
    // bar that caused it.
    keepsScrollBars_ = !updatesScrollBars;
    moveBy(move);
    keepsScrollBars_ = false;
}

void UIScrollView::resetPosition()
{
    const Vec2 start = Widget::pivotOffset(contentPivot);
    // Pivot offsets count from the bottom, drag amounts from the top, hence 1 - start.y.
    setDragAmount(start.x, 1 - start.y);
    isAtStart_ = true;
}

void UIScrollView::LastPosition()
{
    if (!isActive()) return;
    const Vec2 start = Widget::pivotOffset(contentPivot);
    // Without the inversion, this is the opposite vertical end: a start.y of 1 gives the bottom
    // here and the top in resetPosition().
    setDragAmount(start.x, start.y);
}

void UIScrollView::updatePosition()
{
    bounds_.reset();
    restrictWithinBounds(true);
    updateScrollBars();
}

/// Returns how far the contents have to move back if a movement by `move` takes them too far.
Vec2 UIScrollView::correctionAfter(Vec2 move)
{
    const Rect contents = bounds(), view = panel()->clipRect();
    const Vec2 start = Widget::pivotOffset(contentPivot);
    auto correction = [](float low, float high, float viewLow, float viewHigh, float start) {
        if (high - low <= viewHigh - viewLow) // the contents fit: align them with the start
            return lerp(viewLow, viewHigh, start) - lerp(low, high, start);
        // For a view from 0 to 100, contents from 20 to 150 give -20, and contents from -80 to 90
        // give 10.
        return low > viewLow ? viewLow - low : high < viewHigh ? viewHigh - high : 0.0f;
    };
    return {
        canMoveHorizontally() ? correction(contents.x0 + move.x, contents.x1 + move.x, view.x0, view.x1, start.x) : 0,
        canMoveVertically() ? correction(contents.y0 + move.y, contents.y1 + move.y, view.y0, view.y1, start.y) : 0};
}

bool UIScrollView::restrictWithinBounds(bool instant, bool horizontal, bool vertical)
{
    if (!panel()->clips()) return false;
    Vec2 correction = correctionAfter({});
    if (!horizontal) correction.x = 0;
    if (!vertical) correction.y = 0;
    // The rounding in moveTo() can leave up to 1/32 unit per axis, which must not count as out of
    // bounds.
    if (correction.length() < 0.1f) return false;
    if (instant)
        moveBy(correction);
    else
        springTo(Vec2(object()->position()) + correction, 13);
    return true;
}

void UIScrollView::springTo(Vec2 position, float strength)
{
    momentum_ = {};
    if (!object()->isActive()) return moveTo(position);
    springTarget_ = position;
    springLeft_ = position - Vec2(object()->position());
    springStrength_ = strength;
    if (!spring_) spring_ = startTask(Spring());
}

/// Animates the contents to the target of springTo(). A coroutine instead of updated(), because disabled scroll views also
/// spring back.
Task UIScrollView::Spring()
{
    while (springTarget_) {
        co_await NextFrame();
        // disableSpring() can have cleared the target during the wait.
        if (!springTarget_) break;
        // Exponential decay makes the pace independent of the frame rate: at strength 13, 0.1 s
        // leaves about 27 % of the distance.
        springLeft_ = springLeft_ * std::exp(-springStrength_ * std::min(Time::realStep(), longestStep));
        if (springLeft_.length() < 0.5f) springLeft_ = {};
        const Vec2 place = *springTarget_ - springLeft_;
        // Cleared before the move, so that updateScrollBars() no longer counts the spring as
        // movement and can hide the bars.
        if (springLeft_ == Vec2()) springTarget_.reset();
        moveTo(place);
    }
}

void UIScrollView::disableSpring() { springTarget_.reset(); }

void UIScrollView::stop()
{
    disableSpring();
    momentum_ = {};
}

// ---- Touch events

void UIScrollView::pressed(bool down)
{
    pressed_ = down;
    if (down) {
        disableSpring();
        momentum_ = draggedInFrame_ = {};
        bounds_.reset();
    } else if (restrictWithinPanel && momentum_.length() == 0) {
        // With momentum left, updated() does this instead.
        restrictWithinBounds(dragEffect != DragEffect::MomentumAndSpring);
    }
}

void UIScrollView::dragStarted()
{
    if (!shouldMove()) return;
    dragging_ = startsDragging_ = true;
    Touch::current()->cancelClick();
}

void UIScrollView::dragged(Vec2 units)
{
    if (!dragging_) return;
    // Subtract the threshold that distinguishes a drag from a tap, to avoid a jump.
    if (std::exchange(startsDragging_, false))
        units = units * std::max(0.0f, 1 - Touch::moveThreshold / std::max(units.length(), 1.0f));
    if (movement == Movement::Custom) units = {units.x * customMovement.x, units.y * customMovement.y};
    if (!canMoveHorizontally()) units.x = 0;
    if (!canMoveVertically()) units.y = 0;

    const bool pulls = restrictWithinPanel && panel()->clips();
    if (pulls && dragEffect == DragEffect::MomentumAndSpring) {
        // Overscrolling follows the finger at half speed.
        const Vec2 beyond = correctionAfter(units);
        if (beyond.x != 0) units.x /= 2;
        if (beyond.y != 0) units.y /= 2;
    }
    // Several drag events can arrive in one frame; updated() turns their sum into a speed.
    draggedInFrame_ = draggedInFrame_ + units;
    moveBy(units);
    if (pulls && dragEffect != DragEffect::MomentumAndSpring) restrictWithinBounds(true);
}

void UIScrollView::dragEnded()
{
    // Cleared first, because updateScrollBars() reads it. A drag that dragStarted() did not accept
    // sends no event.
    if (!std::exchange(dragging_, false)) return;
    updateScrollBars();
    onDragFinished();
}

void UIScrollView::scrolled(float steps)
{
    bounds_.reset();
    if (!shouldMove()) return;
    const Vec2 place(object()->position());
    // Starts from the target of a running spring, so that quick wheel steps add up: with factor 1
    // and 60 units left, another step in the same direction aims 150 units from here.
    Vec2 move = springTarget_.value_or(place) - place;
    const float units = steps * 90 * scrollWheelFactor;
    if (canMoveVertically())
        move.y -= units;
    else
        move.x += units;
    disableSpring();
    // Limits the target beforehand, so that the spring does not run past the contents.
    if (restrictWithinPanel && panel()->clips()) move = move + correctionAfter(move);
    springTo(place + move, 13);
}

void UIScrollView::updated()
{
    const float step = std::min(Time::realStep(), longestStep);
    if (step <= 0) return;
    if (pressed_) {
        const Vec2 speed = std::exchange(draggedInFrame_, {}) * (1 / step);
        // Smooths the speed over frames: at a steady 1000 units per second, momentum_ becomes 600,
        // 840, 936.
        momentum_ = dragEffect == DragEffect::None ? Vec2() : momentum_ * 0.4f + speed * 0.6f;
        return;
    }
    if (momentum_.length() == 0) return;
    moveBy(momentum_ * (step * momentumAmount));
    momentum_ = momentum_ * std::exp(-4 * step);
    const bool springs = dragEffect == DragEffect::MomentumAndSpring;
    if (restrictWithinPanel && restrictWithinBounds(!springs)) momentum_ = {};
    if (momentum_.length() < 10) {
        momentum_ = {};
        const Vec2 place(object()->position());
        moveTo({std::round(place.x), std::round(place.y)});
    }
}

// ---- Scroll bars

void UIScrollView::updateScrollBars()
{
    if (keepsScrollBars_ || (!horizontalScrollBar && !verticalScrollBar)) return;
    const Rect contents = bounds(), view = panel()->clipRect();
    const bool moves = dragging_ || momentum_.length() > 0 || springTarget_;
    auto update = [&](const Ref<ScrollBar>& bar, float before, float after, float length) {
        if (!bar) return;
        // Contents 500 high in a view of 240, with 130 hidden above, give a size of 0.48 and a
        // value of 0.5.
        const float hidden = before + after;
        bar->setSize(hidden > 0 ? length / (length + hidden) : 1);
        // A notice would reach scrollBarMoved(), which would move the contents again.
        bar->setWithoutNotice(hidden > 0 ? before / hidden : 0);
        bar->object()->setActive(isActive() && (showScrollBars == ShowCondition::Always ||
                                                (showScrollBars == ShowCondition::OnlyIfNeeded ? hidden > 0 : moves)));
    };
    update(horizontalScrollBar, view.x0 - contents.x0, contents.x1 - view.x1, view.width());
    update(verticalScrollBar, contents.y1 - view.y1, view.y0 - contents.y0, view.height());
}

void UIScrollView::scrollBarMoved()
{
    const Vec2 start = Widget::pivotOffset(contentPivot);
    setDragAmount(horizontalScrollBar ? horizontalScrollBar->value() : start.x,
                  verticalScrollBar ? verticalScrollBar->value() : 1 - start.y, false);
}

// ---- Component hooks

void UIScrollView::created()
{
    for (const auto& bar : {horizontalScrollBar, verticalScrollBar})
        if (bar) bar->onChange.add(this, &UIScrollView::scrollBarMoved);
}

void UIScrollView::enabled() { contentsChanged(); }

void UIScrollView::disabled()
{
    pressed_ = dragging_ = false;
    momentum_ = {};
    // A view that is merely disabled finishes its spring; with an inactive object, the spring ends
    // where it is.
    if (!object()->isActive()) disableSpring();
    updateScrollBars();
}

EventList* UIScrollView::event(const std::string& name)
{
    return name.empty() || name == "onDragFinished" ? &onDragFinished : nullptr;
}

void UIScrollView::buildParts(LayoutBuilder& builder)
{
    if (object()->get<Panel>()) return;
    const auto panel = object()->add<Panel>();
    panel->setClips(true);
    panel->setView({}, {360, 240});
    panel->setDepth(1);
    panel->buildFields(builder);

    // The panel moves inside a frame. Initially both have the same position, with the contents below and to the right.
    const auto frame = GameObject::create(object()->name + "Frame", object()->parent());
    frame->recipe = object()->recipe;
    frame->isWrapper = true;
    const Vec2 half = panel->viewSize() * 0.5f;
    frame->setPosition(object()->position() + Vec3(-half.x, half.y));
    object()->setParent(frame, false);
    object()->setPosition({});
    // Makes up for the shift of the frame, so that a view centred on the object keeps its place:
    // for 360 × 240, (-180, 120) and (180, -120) cancel out.
    panel->setView({half.x, -half.y}, panel->viewSize());
    TouchArea::on(object())->setRect(panel->clipRect());

    // An explicit null in the layout leaves out the bar; a missing value does not.
    if (const Json* bar = builder.said("verticalScrollBar"); bar && bar->isNull()) return;
    const auto bar = Layouts::make("UI/ScrollBar.prefab", frame);
    verticalScrollBar = bar->get<ScrollBar>();
    verticalScrollBar->setDirection(ProgressBar::Direction::TopToBottom);
    Widget::Anchors anchors = Widget::Anchors::filling(object());
    anchors.left = {object(), "", 1, 4};
    anchors.right = {object(), "", 1, 12};
    bar->get<Widget>()->setAnchors(anchors);
    bar->setActive(false); // shown together with the view
}

/*
 * Plays a user's input by feeding TouchInput and running a frame after each step, so that the
 * program reacts before the next one. press() waits for the guards against accidental taps, finds
 * a point that really hits the object, and passes it to pressAt(). The other touch methods
 * continue from place_, the last position in the world, which is converted to pixels only when it
 * is sent.
 */
#include "engine/ui/Finger.h"

#include "engine/Frame.h"
#include "engine/ui/TapGuard.h"
#include "engine/ui/Touch.h"
#include "engine/ui/TouchArea.h"
#include "engine/ui/TouchInput.h"
#include "engine/ui/UIRoot.h"
#include "engine/ui/UIScrollView.h"

#include <stdexcept>

namespace
{
Vec2 toPixels(Vec2 world)
{
    const auto root = UIRoot::find();
    return root ? root->toPixels(world) : world;
}

/// Scrolls the parent scroll views until the object's centre is visible, as far as a player could.
void scrollTo(const Ref<GameObject>& object)
{
    for (auto at = object->parent(); at; at = at->parent()) {
        const auto view = at->get<UIScrollView>();
        if (!view || !view->isActive()) continue;
        const Rect shown = view->panel()->clipRect();
        // Computed anew for each view, because scrolling an inner view has already moved the
        // object within the outer ones.
        const Vec2 place(at->fromWorld(object->toWorld(Vec3(object->get<TouchArea>()->rect().centre()))));
        if (shown.contains(place)) continue;
        // Brings the object to the middle of the visible part: with a centre of 200 and the object
        // at 700, the contents move by -500.
        const Vec2 move = shown.centre() - place;
        view->moveBy({view->canMoveHorizontally() ? move.x : 0, view->canMoveVertically() ? move.y : 0});
        view->restrictWithinBounds(true);
    }
    // Runs even if nothing was scrolled, before freeSpot() tests any points.
    Frame::run();
}

/// Scrolls to the object, and returns a point where a touch hits it or one of its parts. Throws std::logic_error if there is
/// none.
Vec2 freeSpot(const Ref<GameObject>& object)
{
    const std::string name = "Nobody can touch \"" + (object ? object->name : "nothing") + "\": ";
    const auto area = object ? object->get<TouchArea>() : nullptr;
    if (!area) throw std::logic_error(name + "it has no touch area.");
    if (!area->isActive()) throw std::logic_error(name + "it is hidden.");
    scrollTo(object);
    Ref<GameObject> above;
    std::optional<Vec2> onPart;
    // A point on the object itself wins at once. A point on a descendant is kept as second choice,
    // and `above` is only for the error message.
    for (const Vec2 point : area->samples()) {
        const auto topmost = TouchArea::topmostAt(point);
        if (topmost == object) return point;
        if (topmost) above = topmost;
        if (!onPart && topmost && topmost->isBelow(object)) onPart = point;
    }
    if (onPart) return *onPart;
    throw std::logic_error(name + (above ? "it lies behind \"" + above->name + "\"." : "it is out of view."));
}
} // namespace

void Finger::press(const Ref<GameObject>& object)
{
    // Without an object or a touch area the loop ends immediately, and freeSpot() throws the
    // explanation.
    for (const auto area = object ? object->get<TouchArea>() : nullptr;
         area && (area->hasJustAsked() || TapGuard::hasJustCome(*object));)
        Frame::run();
    Vec2 place = freeSpot(object);
    while (TapGuard::hasJustBeenCovered(object, place)) {
        Frame::run();
        // The object may have moved or vanished during the frame, so the old point cannot be
        // reused.
        place = freeSpot(object);
    }
    TouchInput::pause();
    pressAt(place);
}

void Finger::hammer(const Ref<GameObject>& object, int times)
{
    press(object);
    const Vec2 first = place_;
    Vec2 second = first;
    const auto reach = object->get<TouchArea>()->reach({first.x - 50, first.y - 50, first.x + 50, first.y + 50});
    // Takes the first candidate within reach; `second == first` blocks later ones. If the object
    // reaches 20 units to each side, both 30s fail and -15 is chosen. If none fits, all taps hit
    // the same point.
    for (const float aside : {-30.0f, 30.0f, -15.0f, 15.0f})
        if (const Vec2 point{first.x + aside, first.y}; second == first && reach.contains(point)) second = point;
    release();
    for (int i = 1; i < times; ++i) {
        // Alternates between the points: four taps go to first, second, first, second. The first
        // tap was made above, so even `times` 0 gives one.
        pressAt(i % 2 ? second : first);
        release();
    }
}

void Finger::pressAt(Vec2 world)
{
    place_ = world;
    TouchInput::down(id_, toPixels(place_));
    Frame::run();
}

void Finger::moveBy(Vec2 units)
{
    // A move of 100 units arrives as four steps of 25, one per frame, like a real drag and not a
    // jump.
    constexpr int frames = 4;
    for (int i = 0; i < frames; ++i) {
        place_ = place_ + units * (1.0f / frames);
        TouchInput::move(id_, toPixels(place_));
        Frame::run();
    }
}

void Finger::release()
{
    TouchInput::up(id_, toPixels(place_));
    Frame::run();
}

void Finger::type(const std::string& text)
{
    TouchInput::text(text);
    Frame::run();
}

void Finger::key(int key)
{
    const bool leadsBack = key == Key::Escape || key == Key::Back;
    while (leadsBack && TapGuard::hasPageJustChanged()) Frame::run();
    TouchInput::key(key, true);
    Frame::run();
    // Released in a later frame, so that the key is seen as held for one frame.
    TouchInput::key(key, false);
    Frame::run();
    if (leadsBack) Frame::run(); // the button that the key has pressed is released
}

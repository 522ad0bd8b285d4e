/*
 * Queues input events and turns them into touches, focus changes and handler calls once per frame.
 * The functions of TouchInput wrap each event in a closure in `inputs`; Touches::deliver() runs
 * these in order during the input phase, then reports long presses and hovering. A closure that
 * returns false goes back to the front and holds up all later ones until the next frame, which
 * keeps the order and lets polling code see short presses. Touch events go to the object pressed
 * at the start, key and text events to the selected one. While handlers run for a touch,
 * Current<Touch> holds it.
 */
#include "engine/ui/TouchInput.h"

#include "engine/Frame.h"
#include "engine/Time.h"
#include "engine/ui/Current.h"
#include "engine/ui/DragScrollView.h"
#include "engine/ui/Input.h"
#include "engine/ui/Panel.h"
#include "engine/ui/TapGuard.h"
#include "engine/ui/Touch.h"
#include "engine/ui/TouchArea.h"
#include "engine/ui/TouchHandler.h"
#include "engine/ui/UIRoot.h"
#include "engine/ui/UIScrollView.h"
#include "engine/ui/Veil.h"

#include <deque>

namespace
{
constexpr float longPress = 0.5f; // seconds

std::deque<std::function<bool()>> inputs; // pending events; false: repeat in the next frame
Ref<GameObject> hoveredObject;
struct HeldKey
{
    int key;
    uint64_t since; // frame of the key press
    // The object that was selected at the press. If the key repeats while another one has the
    // focus, key() drops the repetition.
    Ref<GameObject> for_;
};
/// Pressed keys by scancode, which does not depend on the keyboard layout; without a scancode, by negative key code.
std::map<int, HeldKey> keysDown;
bool isStray = false; // the last key repeats after the input focus has moved: its text is ignored

/// Last text that an input method was composing, and its field. The input method may send this text again after the field has
/// lost the input focus. The repeated text is ignored.
struct
{
    std::string text;
    Ref<GameObject> field;
} composing;

// Without a UIRoot, one pixel counts as one unit.
float unitsPerPixel()
{
    const auto root = UIRoot::find();
    return root ? root->pixelSizeAdjustment() : 1;
}
bool isBack(int key) { return key == Key::Escape || key == Key::Back; }

std::optional<Vec2> mousePlace; // in pixels; none: outside, or touch input
double clockTime = 0;

} // namespace

struct Touches
{
    static void deliver()
    {
        Touch::turned_ = {};
        Touch::wheeled_ = 0;
        // A frame of 2 s counts as 0.25 s, so that delays measured with clock() do not run out in
        // a single slow frame.
        clockTime += std::min(Time::realStep(), 0.25f);
        // Has to precede the events, so that pixelsMoved() covers the movement that they bring in
        // this frame.
        for (const auto& touch : Touch::all_) touch->pixelBefore_ = touch->pixel_;
        Touch::keysReleased_.clear();
        Touch::placesPressed_.clear();
        while (!inputs.empty()) {
            const auto input = std::move(inputs.front());
            inputs.pop_front(); // the event may add another one
            // Stays true if Guard ends the event early, so that a failing event is not repeated
            // forever.
            bool done = true;
            Guard("input", [&] { done = input(); });
            if (!done) inputs.push_front(input);
            // A frame thus delivers at most one press of a game key; the events behind it wait.
            if (!done || !Touch::placesPressed_.empty())
                break; // text typed next may belong to a window that the key opens
        }
        tellLongPresses();
        tellHovered();
    }

    static bool down(int id, Vec2 pixel)
    {
        if (id < Touch::firstKey) {
            Touch::lastPixel_ = pixel;
            Touch::isByFinger_ = id != Touch::mouse;
        }
        // A second press with the same id, without a release in between, leaves the first touch as
        // it is.
        if (Touch::find(id)) return true;
        Touch::all_.push_back(std::make_unique<Touch>(id, pixel));
        const Ref<Touch> touch(Touch::all_.back().get());
        const Current<Touch> current(touch);
        if (id == Touch::mouse && touch->pressed_ && TouchInput::givesWayToWorld(*touch->pressed_)) {
            touch->isForWorld_ = true;
            touch->pressed_ = nullptr;
        }
        bool isMeant = TapGuard::isMeant(*touch);
        if (const auto veil = isMeant && touch->pressed_ ? touch->pressed_->get<Veil>() : nullptr;
            veil && !veil->forKeysOnly)
        {
            // Fetched before the click, which may destroy the veil.
            const Ref<GameObject> cause = veil->cause();
            touch->pressed_->get<TouchArea>()->click();
            // The click may have changed what lies under the touch, so the same touch goes on to
            // the object that is there now. If that is the veil's cause, the touch does not click
            // it: a button that had opened a menu would otherwise open it again at once.
            touch->pressed_ = touch->object();
            TapGuard::pause();
            isMeant = TapGuard::isMeant(*touch) && (!cause || touch->pressed_ != cause);
        }
        // The focus moves before the press is told, so handlers already see the new selection.
        Touch::select(touch->pressed_);
        auto pressed = [](TouchHandler& handler) { handler.pressed(true); };
        if (!TouchHandler::keepsDrags(touch->pressed_)) TouchHandler::tellScrollView(touch->pressed_, pressed);
        TouchHandler::tellWilling(touch->pressed_, pressed);
        // Such a touch still selects and presses its object; it merely ends without a click.
        if (!isMeant) touch->cancelClick();
        return true;
    }

    static bool move(int id, Vec2 pixel)
    {
        if (id < Touch::firstKey) Touch::lastPixel_ = pixel;
        const Ref<Touch> touch = Touch::find(id);
        // Normal for a mouse that moves without a pressed button.
        if (!touch) return true;
        touch->pixel_ = pixel;
        const Current<Touch> current(touch);
        // Stays set even if the touch returns to its start. At 0.5 units per pixel, 20 pixels are
        // 10 units and do not count as movement; 30 pixels are 15 units and do.
        touch->moved_ |= (pixel - touch->start_).length() * unitsPerPixel() > Touch::moveThreshold;
        if (!touch->drags_) {
            if (!touch->moved_ && !TouchHandler::keepsDrags(touch->pressed_)) return true;
            touch->drags_ = true;
            tellDrag(touch->pressed_, [](TouchHandler& handler) { handler.dragStarted(); });
        }
        // Measured from the last drag event: at one unit per pixel, a move from there by 6 pixels
        // reports 6 units. Stored in the touch too, for listeners that get no argument.
        const Vec2 units = touch->unitsDragged_ = (pixel - touch->told_) * unitsPerPixel();
        touch->told_ = pixel;
        tellDrag(touch->pressed_, [&](TouchHandler& handler) { handler.dragged(units); });
        return true;
    }

    static bool up(int id, Vec2 pixel)
    {
        const Ref<Touch> touch = Touch::find(id);
        if (!touch) return true;
        if (touch->frame_ == Time::frame()) return false; // keep each touch for a frame, for code that polls
        // Delivers the last stretch of a drag before its end.
        if (pixel != touch->pixel_) move(id, pixel);
        {
            const Current<Touch> current(touch);
            // Both are determined before the handlers run, since these may open or close windows
            // under the touch.
            const Ref<GameObject> object = touch->pressed_, over = touch->object();
            const auto area = object ? object->get<TouchArea>() : nullptr;
            // Objects that appeared during the touch without user input, such as a loading screen, do not prevent the click.
            const bool isCovered = over && TapGuard::hasJustCome(*over) && area && area->isActive();
            const bool isOver = object == over || (isCovered && area->containsWorld(touch->world()));
            auto released = [](TouchHandler& handler) { handler.pressed(false); };
            if (touch->drags_) tellDrag(object, [](TouchHandler& handler) { handler.dragEnded(); });
            if (!TouchHandler::keepsDrags(object)) TouchHandler::tellScrollView(object, released);
            // Uses tell() and not tellWilling(), so that a control that was disabled during the
            // touch still learns of the release.
            TouchHandler::tell(object, released);
            // `clicks_` is checked last, so handlers of the drag end or the release can still
            // cancel the click.
            if (isOver && touch->clicks_ && area) area->click();
        }
        TapGuard::released(*touch, touch->drags_ && !touch->clicks_);
        // Destroys the touch, so nothing may use it after this.
        std::erase_if(Touch::all_, [&](const auto& owned) { return owned.get() == touch.get(); });
        return true;
    }

    static bool hover(std::optional<Vec2> pixel)
    {
        mousePlace = pixel;
        return true;
    }

    static bool turn(Vec2 moved)
    {
        // Adds up, because several movements can arrive in one frame.
        Touch::turned_ = Touch::turned_ + moved;
        return true;
    }

    static bool modifiers(bool shift, bool control)
    {
        Touch::isShiftHeld_ = shift;
        Touch::isControlHeld_ = control;
        return true;
    }

    static bool wheel(Vec2 pixel, float steps)
    {
        const auto object = Touch::objectAt(pixel);
        const bool scrolls = object && (object->getAbove<UIScrollView>() || object->get<DragScrollView>());
        // The world gets the wheel if nothing under the mouse scrolls and no area fills the
        // screen. Handlers under the mouse are told in either case.
        if (!scrolls && !TouchInput::isWorldCovered()) Touch::wheeled_ += steps;
        auto scrolled = [&](TouchHandler& handler) { handler.scrolled(steps); };
        TouchHandler::tellScrollView(object, scrolled);
        TouchHandler::tell(object, scrolled);
        return true;
    }

    static bool key(int key, bool down, int place, bool plays)
    {
        if (isBack(key)) place = Key::escapePlace; // includes the Back key of phones
        // Negative key codes cannot collide with scancodes: key 13 without a scancode gets the id
        // -13.
        const int id = place != 0 ? place : -key;
        const auto held = keysDown.find(id);
        const bool repeatsItself = down && held != keysDown.end();
        const auto field = Input::typedIn();
        // Recomputed at each key event; text() reads it for the text that follows the key.
        isStray = repeatsItself && held->second.for_ != (field ? field->object() : Touch::selected());
        if (isStray) return true;
        if (!repeatsItself) Touch::keyFrame_ = Time::frame();
        if (down) {
            composing = {};
            if (!isBack(key)) {
                Touch::isByFinger_ = false;
                selectField();
            }
            if (key == Key::Tab && !field && Input::enterNext(Touch::isShiftHeld())) return true;
            if (!repeatsItself) {
                // While the player types in a field, no key except Escape and Back counts as a
                // game key.
                if (plays && place != 0 && (isBack(key) || !Input::typedIn())) {
                    Touch::placesPressed_.push_back(place);
                    Touch::placesHeld_.push_back(place);
                }
                // Comes after selectField(), so it records the object that really receives the
                // key.
                keysDown.emplace(id, HeldKey{key, Time::frame(), Touch::selected()});
            }
            TouchHandler::tellWilling(listener(), [&](TouchHandler& handler) { handler.keyPressed(key); });
        } else if (held != keysDown.end()) {
            const HeldKey& was = held->second;
            // Holds the release back for a frame, so that code polling isHeld() notices a short
            // press.
            if (was.since == Time::frame()) return false;
            // Reports the key code from the press, even if the release came with another one.
            // `was` refers into the map and must be used before the entry is erased.
            Touch::keysReleased_.push_back(was.key);
            std::erase(Touch::placesHeld_, place);
            keysDown.erase(held);
        }
        return true;
    }

    static bool text(const std::string& text)
    {
        if (isStray) return true;
        selectField();
        // If "abcdef" was being composed when the field lost the focus, the pieces "abc" and "def"
        // are both dropped. Any other text clears `composing` and is delivered.
        if (composing.field != Touch::selected() && !text.empty() && composing.text.starts_with(text)) {
            composing.text.erase(0, text.size()); // long texts arrive in pieces
            return true;
        }
        composing = {};
        TouchHandler::tellWilling(listener(), [&](TouchHandler& handler) { handler.textEntered(text); });
        return true;
    }

    static bool composed(const std::string& text, size_t caret)
    {
        // An empty text leaves `composing` as it is, because the input method may still send the
        // old text to text().
        if (!text.empty()) {
            selectField();
            composing = {text, Touch::selected()};
        }
        TouchHandler::tellWilling(listener(), [&](TouchHandler& handler) { handler.textComposed(text, caret); });
        return true;
    }

    // Runs in two steps: the first call cancels all clicks and asks to be repeated; the next one,
    // a frame later, finds none left to cancel and releases the touches.
    static bool left()
    {
        bool clicked = false;
        for (const auto& touch : Touch::all_) clicked |= std::exchange(touch->clicks_, false);
        if (clicked) return false; // keep the cancelled touches for a frame, for code that polls
        // Iterates over the list from all(), because up() erases from `all_`.
        for (const auto& touch : Touch::all()) up(touch->id, touch->pixel_);
        TouchHandler::tell(Touch::selected(), [](TouchHandler& handler) { handler.composingEnds(); });
        // Without its field, the text no longer matches a selected one, so a repetition is ignored
        // even if the player returns to the same field.
        composing.field = nullptr;
        // Keys released elsewhere may never be reported here and would otherwise seem held.
        keysDown.clear();
        Touch::placesHeld_.clear();
        return true;
    }

private:
    /// Moves the input focus to the text field in which the player types, if there is one: see Input::typedIn().
    static void selectField()
    {
        if (const auto field = Input::typedIn()) field->setSelected(true);
    }

    /// Returns the selected object, which gets key and text events. Null if the selected object is a text field and
    /// Input::typedIn() is null, for example because a window covers the field.
    static Ref<GameObject> listener()
    {
        const auto& selected = Touch::selected();
        return selected && selected->get<Input>() && !Input::typedIn() ? nullptr : selected;
    }

    /// Updates the hovered object in each frame, because objects can change under a resting mouse.
    static void tellHovered()
    {
        // A pressed left button ends the hovering until its release.
        const auto object = mousePlace && !Touch::find(Touch::mouse) ? Touch::objectAt(*mousePlace) : nullptr;
        const auto before = std::exchange(hoveredObject, object);
        // The end is told even to objects that refuse touches by now, so that no handler remains
        // hovered.
        if (before != object) TouchHandler::tell(before, [](TouchHandler& handler) { handler.hovered(false); });
        TouchHandler::tellWilling(object, [](TouchHandler& handler) { handler.hovered(true); });
    }

    static void tellLongPresses()
    {
        for (const auto& touch : Touch::all()) {
            // A handler called earlier in this loop may have ended the touch, hence the null
            // check.
            if (!touch || touch->moved_ || touch->seconds() < longPress) continue;
            // Marked before the handlers run, so each touch reports this once. The click still
            // follows at the release unless a handler cancels it.
            if (std::exchange(touch->longPressTold_, true)) continue;
            const Current<Touch> current(touch);
            TouchHandler::tellWilling(touch->pressed_, [](TouchHandler& handler) { handler.longPressed(); });
        }
    }

    static void tellDrag(const Ref<GameObject>& object, const TouchHandler::Hook& hook)
    {
        if (!TouchHandler::keepsDrags(object)) TouchHandler::tellScrollView(object, hook);
        TouchHandler::tell(object, hook);
    }
};

namespace
{
// Registers deliver() when the program initialises its static variables; the constant exists just
// for this effect.
const bool joinedInput = (Frame::join(Frame::Phase::Input, Action(Touches::deliver)), true);
}

// ---- Events are queued until the frame's input phase

void TouchInput::down(int id, Vec2 pixel)
{
    inputs.emplace_back([=] { return Touches::down(id, pixel); });
}
void TouchInput::move(int id, Vec2 pixel)
{
    inputs.emplace_back([=] { return Touches::move(id, pixel); });
}
void TouchInput::up(int id, Vec2 pixel)
{
    inputs.emplace_back([=] { return Touches::up(id, pixel); });
}
void TouchInput::tap(int id, Vec2 pixel)
{
    // Put in front of the queue in reverse order: the press runs next, and the release right
    // behind it waits for the following frame, ahead of older events.
    inputs.emplace_front([=] { return Touches::up(id, pixel); });
    inputs.emplace_front([=] { return Touches::down(id, pixel); });
}
void TouchInput::hover(std::optional<Vec2> pixel)
{
    inputs.emplace_back([=] { return Touches::hover(pixel); });
}
void TouchInput::turn(Vec2 moved)
{
    inputs.emplace_back([=] { return Touches::turn(moved); });
}
// By default, no object gives way; a program can assign its own function.
bool (*TouchInput::givesWayToWorld)(const GameObject&) = [](const GameObject&) { return false; };
bool TouchInput::isWorldCovered()
{
    for (const auto& panel : Panel::all())
        for (const auto& area : panel->object()->getAllBelow<TouchArea>())
            if (TapGuard::fillsScreen(*area)) return true;
    return false;
}
void TouchInput::modifiers(bool shift, bool control)
{
    inputs.emplace_back([=] { return Touches::modifiers(shift, control); });
}
void TouchInput::wheel(Vec2 pixel, float steps)
{
    inputs.emplace_back([=] { return Touches::wheel(pixel, steps); });
}
void TouchInput::key(int key, bool down, int place, bool plays)
{
    inputs.emplace_back([=] { return Touches::key(key, down, place, plays); });
}
void TouchInput::text(const std::string& utf8)
{
    inputs.emplace_back([=] { return Touches::text(utf8); });
}
void TouchInput::composed(const std::string& utf8, size_t caret)
{
    inputs.emplace_back([=] { return Touches::composed(utf8, caret); });
}
void TouchInput::left() { inputs.emplace_back(Touches::left); }
void TouchInput::pause()
{
    // Queued like the input itself, so that the pause begins after the events that came before it.
    inputs.emplace_back([] {
        TapGuard::pause();
        return true;
    });
}
// Advances at the start of deliver() and then stays the same for the rest of the frame.
double TouchInput::clock() { return clockTime; }

/*
 * Holds the list of current touches, the state of keys and the selected object. A touch looks up
 * the object under it when it begins and remembers it as pressed. Lookups convert pixels to the
 * units of the UI root first. The list owns the touches, and callers receive references.
 */
#include "engine/ui/Touch.h"

#include "engine/Time.h"
#include "engine/ui/Current.h"
#include "engine/ui/TouchArea.h"
#include "engine/ui/TouchHandler.h"
#include "engine/ui/UIRoot.h"
#include "engine/UserActivation.h"

#include <algorithm>

namespace
{
constinit Ref<GameObject> selectedObject;

Vec2 toWorld(Vec2 pixel)
{
    const auto root = UIRoot::find();
    // Without a UI root, pixels are used unchanged.
    return root ? root->fromPixels(pixel) : pixel;
}

// Initialising this constant installs the callback by which UserActivation learns that a touch is
// being handled or a key has moved in this frame.
[[maybe_unused]] const bool tells =
    (UserActivation::isPressing = [] { return Touch::current() || Touch::hasKeyMoved(); });
} // namespace

constinit std::vector<std::unique_ptr<Touch>> Touch::all_;
constinit Vec2 Touch::lastPixel_;
std::vector<int> Touch::keysReleased_, Touch::placesPressed_, Touch::placesHeld_;
// The largest value matches no real frame, so hasKeyMoved() is false until a key moves.
constinit uint64_t Touch::keyFrame_ = UINT64_MAX;
constinit bool Touch::isShiftHeld_ = false, Touch::isControlHeld_ = false, Touch::isByFinger_ = false;
constinit Vec2 Touch::turned_;
constinit float Touch::wheeled_ = 0;

// All positions begin at the same pixel, so a new touch has not moved yet.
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

void Touch::forget(const Ref<GameObject>& row)
{
    // The touches themselves go on; only their clicks are cancelled.
    for (const auto& touch : all_)
        if (touch->pressed_ && touch->pressed_->isBelow(row)) touch->cancelClick();
}

Ref<GameObject> Touch::objectAt(Vec2 pixel) { return TouchArea::topmostAt(toWorld(pixel)); }
Vec2 Touch::lastPixel() { return lastPixel_; }
Vec2 Touch::lastWorld() { return toWorld(lastPixel_); }

const Ref<GameObject>& Touch::selected() { return selectedObject; }
void Touch::select(const Ref<GameObject>& object)
{
    if (object == selectedObject) return;
    // The new selection is stored before the old object is told, so its handler already sees the
    // new one from selected().
    const auto before = std::exchange(selectedObject, object);
    TouchHandler::tell(before, [](TouchHandler& handler) { handler.selected(false); });
    // That handler may itself select something else. If A is replaced by B and A's handler selects
    // C, B is no longer selected here and is not told that it is.
    if (selectedObject == object)
        TouchHandler::tellWilling(object, [](TouchHandler& handler) { handler.selected(true); });
}

bool Touch::hasKeyMoved() { return keyFrame_ == Time::frame(); }
bool Touch::keyReleased(int key) { return std::ranges::find(keysReleased_, key) != keysReleased_.end(); }
bool Touch::isHeld(int place) { return std::ranges::find(placesHeld_, place) != placesHeld_.end(); }

#include "engine/ui/TapGuard.h"

#include "engine/ui/Panel.h"
#include "engine/ui/Touch.h"
#include "engine/ui/TouchArea.h"
#include "engine/ui/TouchInput.h"
#include "engine/ui/UIRoot.h"
#include "engine/UserActivation.h"

#include <functional>
#include <map>
#include <optional>

namespace
{
struct Surprise
{
    Ref<GameObject> object;
    double since, until;
};
constinit std::vector<Surprise> surprises; // objects that have just appeared without user input

bool isNew(const Surprise& surprise)
{
    return surprise.object && surprise.object->isActive() && TouchInput::clock() < surprise.until;
}

/// Former touch area of an object that has disappeared without user input.
struct Trace
{
    Rect place;
    int depth; // of its panel
    double until;
};
constinit std::vector<Trace> traces;
constinit double pageHasGone = -TapGuard::toRead; // time of the last disappearance of a page

bool isRecent(double since) { return TouchInput::clock() < since + TapGuard::toRead; }
bool isFresh(const Trace& trace) { return TouchInput::clock() < trace.until; }

/// Whether the object is probably a page or a dialog: the bounding box of its touch areas contains the centre of the screen.
bool isPage(const GameObject& object)
{
    std::optional<Rect> whole;
    for (const auto& area : object.getAllBelow<TouchArea>()) {
        const Rect place = area->worldRect();
        whole = whole.value_or(place).with({place.x0, place.y0}).with({place.x1, place.y1});
    }
    return whole && whole->contains({});
}

bool isSeen(const Ref<GameObject>& object, Vec2 place)
{
    return !(object && TapGuard::hasJustCome(*object)) && !TapGuard::hasJustBeenCovered(object, place);
}

/// Quick taps in one place.
struct Series
{
    Ref<GameObject> firstHit, lastHit;
    std::optional<TouchArea::Reach> reach; // touch area of the first object, as it was then
    Vec2 last;
    double since = 0,
           released = -1; // `since`: when the last object first appeared there; `released`: time of the last release
    int taps = 0;         // number of taps
};
std::map<int, Series> allSeries; // for each key, and one for all fingers
constexpr int ofFingers = 0;

Series& seriesOf(const Touch& touch) { return allSeries[touch.isKey() ? touch.id : ofFingers]; }

/// Whether the tap is meant for its object. During quick taps in one place, only the object that was hit first counts. Another
/// object that appears there counts after a moment, so that continued tapping can close one notice after another.
bool isMeantInSeries(const Touch& touch)
{
    constexpr float nearby = 24, onOneControl = 100; // units
    const Ref<GameObject>& object = touch.pressed();
    const Vec2 place = touch.world();
    const auto area = object ? object->get<TouchArea>() : nullptr;
    Series& series = seriesOf(touch);
    const double now = TouchInput::clock();
    const bool isNear =
        touch.isKey() || (place - series.last).length() <= nearby || (series.reach && series.reach->contains(place));
    const bool isSlow = now - series.released >= TapGuard::doubleTap, isNew = isSlow || !isNear;
    series.taps = isSlow || (place - series.last).length() > Touch::moveThreshold ? 1 : series.taps + 1;
    series.last = place;
    if (object != series.lastHit) series.since = now;
    series.lastHit = object;
    if (isNew || now - series.since >= TapGuard::toSee) {
        const bool counts = isSeen(object, place); // otherwise the following taps do not count either
        series.firstHit = counts ? object : nullptr;
        series.reach.reset();
        if (counts && area && !TapGuard::fillsScreen(*area))
            series.reach = area->reach(
                {place.x - onOneControl, place.y - onOneControl, place.x + onOneControl, place.y + onOneControl});
    }
    return object == series.firstHit;
}
} // namespace

bool TapGuard::isMeant(const Touch& touch)
{
    const auto area = touch.pressed() ? touch.pressed()->get<TouchArea>() : nullptr;
    return isMeantInSeries(touch) && (!area || area->takesClicks()) && isSeen(touch.pressed(), touch.world());
}

void TapGuard::released(const Touch& touch, bool scrolls)
{
    Series& series = seriesOf(touch);
    // A scroll over another object than the first one counts as a tap during which the finger slipped.
    series.released = scrolls && series.lastHit == series.firstHit ? -1 : TouchInput::clock();
}

void TapGuard::pause()
{
    for (auto& [hand, series] : allSeries) series.released = -1;
}
int TapGuard::taps() { return allSeries[ofFingers].taps; }

static void surprise(const Ref<GameObject>& object, double seconds)
{
    const double now = TouchInput::clock();
    std::erase_if(surprises, [&](const Surprise& s) { return !s.object || s.object == object || !isRecent(s.since); });
    if (seconds > 0) surprises.push_back({object, now, now + seconds});
}

void TapGuard::comesByItself(const Ref<GameObject>& object, double seconds)
{
    surprise(object, UserActivation::now() ? 0 : seconds);
}

void TapGuard::hasToBeRead(const Ref<GameObject>& object) { surprise(object, toRead); }

bool TapGuard::hasJustCome(const GameObject& object)
{
    return std::ranges::any_of(
        surprises, [&](const Surprise& surprise) { return isNew(surprise) && object.isBelow(surprise.object); });
}

void TapGuard::goesByItself(const Ref<GameObject>& object)
{
    std::erase_if(traces, std::not_fn(isFresh));
    if (UserActivation::now()) return;
    if (isPage(*object)) pageHasGone = TouchInput::clock();
    for (const auto& area : object->getAllBelow<TouchArea>()) {
        const auto panel = area->object()->getAbove<Panel>();
        if (!area->isActive() || !panel) continue;
        const Rect place = area->worldRect();
        traces.push_back(
            {place.common(panel->worldClip().value_or(place)), panel->depth(), TouchInput::clock() + toSee});
    }
}

bool TapGuard::hasJustBeenCovered(const Ref<GameObject>& object, Vec2 place)
{
    const auto panel = object ? object->getAbove<Panel>() : nullptr;
    return std::ranges::any_of(traces, [&](const Trace& trace) {
        return isFresh(trace) && trace.place.contains(place) && (!panel || panel->depth() <= trace.depth);
    });
}

bool TapGuard::fillsScreen(const TouchArea& area)
{
    const auto root = UIRoot::find();
    if (!root) return false;
    const Vec2 corner{static_cast<float>(root->activeWidth()) / 2 - 1,
                      static_cast<float>(root->activeHeight()) / 2 - 1};
    return area.containsWorld(corner) && area.containsWorld({-corner.x, -corner.y});
}

bool TapGuard::hasPageJustChanged()
{
    return isRecent(pageHasGone) || std::ranges::any_of(surprises, [](const Surprise& surprise) {
               const auto& page = surprise.object;
               return isRecent(surprise.since) && page && page->isActive() && isPage(*page);
           });
}

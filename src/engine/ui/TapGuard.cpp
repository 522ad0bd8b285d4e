#include "engine/ui/TapGuard.h"

#include "engine/ui/Asked.h"
#include "engine/ui/TouchArea.h"
#include "engine/ui/TouchInput.h"
#include "engine/ui/UIRoot.h"

#include <optional>

namespace
{
struct Surprise
{
    Ref<GameObject> object;
    double until;
};
constinit std::vector<Surprise> surprises; // that have just come by themselves

bool isNew(const Surprise& surprise)
{
    return surprise.object && surprise.object->isActive() && TouchInput::clock() < surprise.until;
}

/// The taps that follow each other quickly on one place.
struct
{
    Ref<GameObject> firstHit, lastHit;
    std::optional<TouchArea::Reach> reach; // of the first one, as it was then
    Vec2 last;
    double since = 0, released = -1; // since when the last one has been seen there; when a finger went up
} series;

/// A page, or what closes a tip: nobody taps such a thing twice.
bool fillsScreen(const TouchArea& area)
{
    const auto root = UIRoot::find();
    if (!root) return false;
    const Vec2 corner{static_cast<float>(root->activeWidth()) / 2 - 1,
                      static_cast<float>(root->activeHeight()) / 2 - 1};
    return area.containsWorld(corner) && area.containsWorld({-corner.x, -corner.y});
}

/// They are meant for what the first one hit. What lies there by now counts once it has been seen, so that a row of notices
/// can be hammered away.
bool isMeantInSeries(const Ref<GameObject>& object, const Ref<TouchArea>& area, Vec2 place)
{
    constexpr float nearby = 24, onOneControl = 100; // units
    const double now = TouchInput::clock();
    const bool isNear = (place - series.last).length() <= nearby || (series.reach && series.reach->contains(place));
    const bool isNew = now - series.released >= TapGuard::doubleTap || !isNear;
    series.last = place;
    if (object != series.lastHit) series.since = now;
    series.lastHit = object;
    if (isNew || now - series.since >= TapGuard::toSee) {
        const bool isSeen =
            !object || !TapGuard::hasJustCome(*object); // or else a second tap is not meant for it either
        series.firstHit = isSeen ? object : nullptr;
        series.reach.reset();
        if (isSeen && area && !fillsScreen(*area))
            series.reach = area->reach(
                {place.x - onOneControl, place.y - onOneControl, place.x + onOneControl, place.y + onOneControl});
    }
    return object == series.firstHit;
}
} // namespace

bool TapGuard::isMeant(const Ref<GameObject>& object, Vec2 place)
{
    const Ref<TouchArea> area = object ? object->get<TouchArea>() : nullptr;
    return isMeantInSeries(object, area, place) && (!area || (area->takesClicks() && !hasJustCome(*object)));
}

/// Who hammers may slip, too, but not on what he means.
void TapGuard::released(bool scrolls)
{
    series.released = scrolls && series.lastHit == series.firstHit ? -1 : TouchInput::clock();
}

void TapGuard::pause() { series.released = -1; }

static void surprise(const Ref<GameObject>& object, double seconds)
{
    const double now = TouchInput::clock();
    std::erase_if(surprises, [&](const Surprise& s) { return !s.object || s.object == object || s.until <= now; });
    if (seconds > 0) surprises.push_back({object, now + seconds});
}

void TapGuard::comesByItself(const Ref<GameObject>& object, double seconds)
{
    surprise(object, Asked::now() ? 0 : seconds);
}

void TapGuard::hasToBeRead(const Ref<GameObject>& object) { surprise(object, toRead); }

bool TapGuard::hasJustCome(const GameObject& object)
{
    return std::ranges::any_of(
        surprises, [&](const Surprise& surprise) { return isNew(surprise) && object.isBelow(surprise.object); });
}

bool TapGuard::hasAnythingJustCome() { return std::ranges::any_of(surprises, isNew); }

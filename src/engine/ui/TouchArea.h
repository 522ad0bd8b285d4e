#pragma once

#include "engine/Layout.h"

#include <algorithm>
#include <memory>
#include <optional>
#include <vector>

/// Touch area of an object: a rectangle for hit tests.
class TouchArea : public Component
{
public:
    Rect rect() const { return rect_; }
    void setRect(const Rect& rect) { rect_ = rect; }
    Rect worldRect() const;
    bool containsWorld(Vec2 point) const;

    /// Hit test: returns the object of the topmost area at a point in the user interface. Ignores areas with an alpha of 0.
    static Ref<GameObject> topmostAt(Vec2 point);

    /// Part of a touch area that other areas do not cover: the rectangle `whole` without the rectangles in `covered`.
    struct Reach
    {
        Rect whole;
        std::vector<Rect> covered;
        bool contains(Vec2 point) const
        {
            return whole.contains(point) &&
                   std::ranges::none_of(covered, [&](const Rect& rect) { return rect.contains(point); });
        }
    };
    /// Estimates which part of the area lies in the rectangle `part` and is not covered by other areas.
    Reach reach(const Rect& part) const;

    /// Returns a point where the area can be touched, preferably its centre. None if the area is covered or off the screen.
    std::optional<Vec2> reachedAt() const;

    /// Returns sample points in the area, starting with its centre.
    std::vector<Vec2> samples() const;

    /// Returns the object's touch area. If there is none, adds one. The new area follows the size of the object's widget, if it
    /// has one.
    static Ref<TouchArea> on(const Ref<GameObject>& object);

    /// Sends a click event if the area accepts clicks.
    void click();
    bool takesClicks() const;

    /// Debounce for requests: the clicked area ignores clicks while the returned token exists, and for a moment afterwards.
    /// Keep the token until the reply arrives or can no longer arrive. Returns null if neither a click nor other user input has
    /// caused the call: see UserActivation.
    ///
    /// The area stops waiting for the token after five seconds, or when it is activated again. Some controls accept clicks
    /// meanwhile: see TouchHandler::takesEveryClick.
    static std::shared_ptr<const void> awaitReply();
    /// Whether the area's token from awaitReply() has just been created or destroyed. A click may then be part of a double tap.
    bool hasJustAsked() const;
    /// Debounce for a click that switches something on and off without a request: ignores the second tap of a double tap.
    static void takeDoubleTapAsOne() { awaitReply(); }

    LAYOUT_FIELDS((rect_, "rect"))

protected:
    void enabled() override;
    void disabled() override;

private:
    bool awaitsReply() const;

    Rect rect_{-50, -50, 50, 50};
    std::weak_ptr<const double> reply_; // start of the wait; owned by the requests
    double askedUntil_ = 0;             // end of the delay after a reply
};
LAYOUT_COMPILED_ONCE(TouchArea)

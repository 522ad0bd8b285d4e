#pragma once

#include "engine/Layout.h"

#include <algorithm>
#include <memory>
#include <optional>
#include <vector>

/// The part of an object that fingers reach. The topmost one under a finger gets it: the one that is drawn last, by
/// the depth of its panel, then of its widget. That is the one on its object, or else the lowest below it, or the
/// nearest above. What is clipped or transparent gets nothing.
class TouchArea : public Component
{
public:
    Rect rect() const { return rect_; }
    void setRect(const Rect& rect) { rect_ = rect; }
    Rect worldRect() const;
    bool containsWorld(Vec2 point) const;

    /// On which object the topmost one at this point of the interface is.
    static Ref<GameObject> topmostAt(Vec2 point);

    /// Where a finger reaches it, as things lie now: its rectangle, without those that cover it.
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
    /// Only in this part of the interface.
    Reach reach(const Rect& part) const;

    /// A point of it where a finger reaches it now, as near to its middle as there is one.
    std::optional<Vec2> reachedAt() const;

    /// Points all over it, from its middle outwards.
    std::vector<Vec2> samples() const;

    /// The one on this object; a new one follows the size of its widget.
    static Ref<TouchArea> on(const Ref<GameObject>& object);

    /// A finger has tapped it, or does as if. Nobody hears of it while a reply is awaited.
    void click();
    bool takesClicks() const;

    /// One press, one request: whoever sends a request for the player keeps what this returns until the reply is there
    /// or cannot come any more. So long, but for five seconds at most, the area whose click has led to the request takes
    /// no other one. Null when the program itself has asked, and not the player: see UserActivation.
    static std::shared_ptr<const void> awaitReply();
    /// A second tap can follow that is not meant for what shows after the reply. So the area takes no other click for a
    /// moment, nor after a later reply, also when it has been switched off and on meanwhile, as the rows of a list are.
    bool hasJustAsked() const;
    /// For a click that a second one would undo, without a request: a quick one belongs to the first.
    static void takeDoubleTapAsOne() { awaitReply(); }

    LAYOUT_FIELDS((rect_, "rect"))

protected:
    void enabled() override;
    void disabled() override;

private:
    bool awaitsReply() const;

    Rect rect_{-50, -50, 50, 50};
    std::weak_ptr<const double> reply_; // awaited since this time; whoever waits for it keeps it
    double askedUntil_ = 0;             // so long it has just asked
};
LAYOUT_COMPILED_ONCE(TouchArea)

#pragma once

#include "engine/GameObject.h"
#include "engine/Math.h"

class Touch;
class TouchArea;

/// Protection against accidental clicks (debounce): whether a tap was meant for the control that it hits. A window may have
/// just closed, opened or moved under the finger. Code that shows or hides something without user input reports that here.
///
/// Times are in seconds of TouchInput::clock().
class TapGuard
{
public:
    static constexpr double doubleTap = 0.4; // a second tap within this time counts as part of a double tap
    static constexpr double toSee = 0.5;     // time to notice a change on screen
    static constexpr double toRead = 1;      // time to read a request or a new page

    /// Whether a new touch was meant for its object. Each game key counts as a separate finger that never moves.
    static bool isMeant(const Touch& touch);
    /// Reports the end of a touch. After an intended scroll, the next tap is not part of a double tap.
    static void released(const Touch& touch, bool scrolls);
    static void pause();
    /// Returns the number of quick taps in one place, including the last one. 2: double click.
    static int taps();

    /// Reports that `object` appears. Unless the player has caused it, clicks on it or below it are ignored for `seconds`.
    static void comesByItself(const Ref<GameObject>& object, double seconds = toSee);
    /// Reports that an object appears that the player has to read, such as a request of another player. For a moment, clicks on
    /// the object are ignored, even if the player has caused it.
    static void hasToBeRead(const Ref<GameObject>& object);
    static bool hasJustCome(const GameObject& object);

    /// Reports that `object` disappears. Unless the player has caused it, taps in its area are ignored for a moment.
    static void goesByItself(const Ref<GameObject>& object);
    /// Whether an object that has just disappeared was in front of `object` at `place`. Null: in front of the world.
    static bool hasJustBeenCovered(const Ref<GameObject>& object, Vec2 place);

    /// Whether the area covers the screen, like those of pages and of the overlay behind tooltips.
    static bool fillsScreen(const TouchArea& area);

    /// Whether a page has just appeared or disappeared unexpectedly. Key presses may be meant for the previous page.
    static bool hasPageJustChanged();
};

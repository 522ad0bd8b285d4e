#pragma once

#include "engine/GameObject.h"
#include "engine/Math.h"

class Touch;
class TouchArea;

/// Protection against accidental clicks (debounce): whether a tap was meant for the control that it hits. A window may have
/// just closed, opened or moved under the finger. Code that shows or hides an object can report this with comesByItself() and
/// goesByItself().
///
/// Times are in seconds of TouchInput::clock().
class TapGuard
{
public:
    static constexpr double doubleTap = 0.4; // a second tap within this time counts as part of a double tap
    static constexpr double toSee = 0.5;     // time to notice a change on screen
    static constexpr double toRead = 1;      // time to read a request or a new page

    /// Whether a new touch was meant for the object that it hits.
    static bool isMeant(const Touch& touch);
    /// Reports the end of a touch. An intended scroll does not count as the first tap of a double tap.
    static void released(const Touch& touch, bool scrolls);
    static void pause();
    /// Returns the number of quick taps in one place, including the last one. 2: double click.
    static int taps();

    /// Reports that `object` appears. Unless player input has caused this, clicks on the object and its descendants are ignored
    /// for `seconds`, which must not exceed `toRead`.
    static void comesByItself(const Ref<GameObject>& object, double seconds = toSee);
    /// Reports that `object`, such as a request from another player, has appeared and must be read. Clicks on the object are
    /// ignored for a moment, even if player input has made it appear.
    static void hasToBeRead(const Ref<GameObject>& object);
    static bool hasJustCome(const GameObject& object);

    /// Reports that `object` disappears. Unless player input has caused this, taps on anything behind its touch areas are
    /// ignored for a moment.
    static void goesByItself(const Ref<GameObject>& object);
    /// Whether an object in front of `object` at `place` has just disappeared without user input. A null `object` stands for
    /// the 3D world.
    static bool hasJustBeenCovered(const Ref<GameObject>& object, Vec2 place);

    /// Whether the touch area covers the whole screen.
    static bool fillsScreen(const TouchArea& area);

    /// Whether a page or dialog has just appeared or disappeared unexpectedly. A key press may then still be meant for the
    /// previous page.
    static bool hasPageJustChanged();
};

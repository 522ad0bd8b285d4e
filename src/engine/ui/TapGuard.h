#pragma once

#include "engine/GameObject.h"
#include "engine/Math.h"

class Touch;
class TouchArea;

/// Whether a tap means what lies under the finger by now. What was there a moment ago may have closed, moved up, or been
/// covered by something that has come by itself. All that decides it is here, and windows need not see to it; whatever
/// else comes or goes by itself says so.
///
/// Times are in seconds, by TouchInput::clock().
class TapGuard
{
public:
    static constexpr double doubleTap = 0.4; // a second tap that follows so quickly belongs to the first
    static constexpr double toSee = 0.5;     // as long as it takes to see that something else is there
    static constexpr double toRead = 1;      // what others ask, or a new page

    /// A finger has gone down. Each key of the game is one for itself, and always taps in one place, wherever its button is.
    static bool isMeant(const Touch& touch);
    /// It has gone up. After a scroll, the next tap is a new one.
    static void released(const Touch& touch, bool scrolls);
    static void pause();
    /// How many quick taps of a finger there were in one place with the last one: two are a double click.
    static int taps();

    /// This shows from now on, perhaps where the player is about to touch something else. Unless he has asked for it, a
    /// finger that goes down on it, or on what is below it, clicks nothing for so long.
    static void comesByItself(const Ref<GameObject>& object, double seconds = toSee);
    /// The same for what others ask, also when it shows because the player has closed what lay over it.
    static void hasToBeRead(const Ref<GameObject>& object);
    static bool hasJustCome(const GameObject& object);

    /// This is about to go. Unless the player has sent it away, a finger may be on its way to it: where it could be touched,
    /// it takes the taps for a moment longer.
    static void goesByItself(const Ref<GameObject>& object);
    /// Such a thing lay over the object there. None: over the world.
    static bool hasJustBeenCovered(const Ref<GameObject>& object, Vec2 place);

    /// A page, or what closes a tip: nobody taps such a thing twice.
    static bool fillsScreen(const TouchArea& area);

    /// One has come or gone by itself. Who presses a key does not look at a place: it may be meant for what was there before.
    static bool hasPageJustChanged();
};

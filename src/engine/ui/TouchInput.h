#pragma once

#include "engine/Math.h"

#include <optional>
#include <string>

class GameObject;

struct TouchInput
{
    static void down(int id, Vec2 pixel);
    static void move(int id, Vec2 pixel);
    static void up(int id, Vec2 pixel);
    /// A key presses a button there, before anything that has been typed after it.
    static void tap(int id, Vec2 pixel);
    /// Where the mouse is, with or without a button. None: outside, or the player uses his fingers instead.
    static void hover(std::optional<Vec2> pixel);
    /// See Touch::turned.
    static void turn(Vec2 moved);
    /// The game: what lies there gives way at the moment, and the mouse presses the world behind it. Fingers do not.
    static bool (*givesWayToWorld)(const GameObject& object);
    /// A page or a box fills the screen, and the mouse does not reach the world behind it.
    static bool isWorldCovered();
    static void wheel(Vec2 pixel, float steps);
    /// `place`: on the keyboard. One that is part of a shortcut does not play. Who holds a key presses it once, however often
    /// it is told.
    static void key(int key, bool down, int place = 0, bool plays = true);
    static void text(const std::string& utf8);
    /// What an input method composes at the moment, and the letter before which the caret stands; empty: nothing any more.
    static void composed(const std::string& utf8, size_t caret);
    /// Which of these keys are held from now on.
    static void modifiers(bool shift, bool control);

    /// The player has left the window: all fingers and keys go up, and click nothing. What he has composed counts as written.
    static void left();

    /// The next touch is no second tap, however soon after the last one it comes.
    static void pause();
    /// Seconds, as they count for taps that follow each other. A frame lasts a quarter of one at most, however long a scene
    /// takes to open: meanwhile nobody has seen what has come under the finger.
    static double clock();
};

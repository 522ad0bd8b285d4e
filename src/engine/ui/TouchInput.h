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
    /// Simulates a tap for a game key. It is processed before all waiting input, such as text that was typed after the key.
    static void tap(int id, Vec2 pixel);
    /// Sets the position of the mouse, for hover events. None: no object is hovered, for example because the mouse has left the
    /// window.
    static void hover(std::optional<Vec2> pixel);
    /// Reports a mouse movement that turns the camera: see Touch::turned.
    static void turn(Vec2 moved);
    /// Set by the game: whether a mouse click on `object` currently goes to the 3D world instead. Does not apply to fingers.
    static bool (*givesWayToWorld)(const GameObject& object);
    /// Whether a touch area covers the whole screen, for example that of a page.
    static bool isWorldCovered();
    static void wheel(Vec2 pixel, float steps);
    /// Handles a key event. `key`: SDL key code. `place`: SDL scancode, 0 if there is none. `plays`: whether the key may
    /// control the game.
    static void key(int key, bool down, int place = 0, bool plays = true);
    static void text(const std::string& utf8);
    /// Sets the text that an input method is composing, and the character index of the caret in it. An empty text ends the
    /// composition.
    static void composed(const std::string& utf8, size_t caret);
    /// Sets the state of the modifier keys.
    static void modifiers(bool shift, bool control);

    /// Handles the loss of the window's input focus. Ends all touches without clicks, and releases all keys. Text that an input
    /// method is composing stays in its field.
    static void left();

    /// Resets the detection of double taps in TapGuard.
    static void pause();
    /// Clock in seconds, for the timing of input. A frame advances it by at most 0.25 s, because the player sees nothing new
    /// during a long frame.
    static double clock();
};

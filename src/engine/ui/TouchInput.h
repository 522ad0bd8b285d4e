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
    /// Sets the position of the mouse. None: outside the window, or touch input is in use.
    static void hover(std::optional<Vec2> pixel);
    /// Reports a mouse movement that turns the camera: see Touch::turned.
    static void turn(Vec2 moved);
    /// Set by the game: whether the mouse goes through `object` to the 3D world at the moment. Does not apply to fingers.
    static bool (*givesWayToWorld)(const GameObject& object);
    /// Whether a page or dialog blocks the mouse from the 3D world.
    static bool isWorldCovered();
    static void wheel(Vec2 pixel, float steps);
    /// Handles a key event. `place`: SDL scancode. `plays`: false for shortcuts.
    static void key(int key, bool down, int place = 0, bool plays = true);
    static void text(const std::string& utf8);
    /// Sets the composition of an input method, and the character index of the caret in it. Empty: ended.
    static void composed(const std::string& utf8, size_t caret);
    /// Sets the state of the modifier keys.
    static void modifiers(bool shift, bool control);

    /// Releases all touches and keys without clicks when the window loses the focus. Keeps a composition as text.
    static void left();

    /// Prevents the next tap from counting as part of a double tap.
    static void pause();
    /// Clock in seconds, for double taps and tap guards. A frame advances it by at most 0.25 s, because the player sees nothing
    /// new during a long frame.
    static double clock();
};

#pragma once

#include "engine/GameObject.h"

/// Simulated input by touch, mouse and keyboard, for tests and automatic play. Uses the normal input path, and runs the frames
/// that it needs.
class Finger
{
public:
    explicit Finger(int id = 0) : id_(id) {}

    /// Scrolls to the object, waits while TapGuard protects the object from accidental taps, and presses it. If descendants
    /// cover the object, presses one of them instead. Throws if neither can be touched.
    void press(const Ref<GameObject>& object);
    /// Presses immediately, without checks.
    void pressAt(Vec2 world);
    void moveBy(Vec2 units);
    void release();

    void tap(const Ref<GameObject>& object)
    {
        press(object);
        release();
    }
    /// Simulates `times` quick taps around the object's position, even if another object appears there meanwhile.
    void hammer(const Ref<GameObject>& object, int times);
    void drag(const Ref<GameObject>& object, Vec2 units)
    {
        press(object);
        moveBy(units);
        release();
    }

    /// Simulates typing `text` on the keyboard.
    static void type(const std::string& text);
    static void key(int key);

private:
    int id_;
    Vec2 place_; // position in the world
};

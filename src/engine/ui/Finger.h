#pragma once

#include "engine/GameObject.h"

/// A finger without a person, for tests and for a client that plays by itself. What it does takes the way of a real one,
/// and the frames that it needs.
class Finger
{
public:
    explicit Finger(int id = 0) : id_(id) {}

    /// On a free spot of the object, for which it scrolls where it has to. It means this object, and takes the time that a
    /// person needs for that. Throws when nobody could touch it, and says why.
    void press(const Ref<GameObject>& object);
    /// At once.
    void pressAt(Vec2 world);
    void moveBy(Vec2 units);
    void release();

    void tap(const Ref<GameObject>& object)
    {
        press(object);
        release();
    }
    /// An impatient player: so many quick taps on the place, whatever lies there by then. They hit the object where it was,
    /// but not always the same point of it.
    void hammer(const Ref<GameObject>& object, int times);
    void drag(const Ref<GameObject>& object, Vec2 units)
    {
        press(object);
        moveBy(units);
        release();
    }

    /// Into what was pressed last.
    static void type(const std::string& text);
    static void key(int key);

private:
    int id_;
    Vec2 place_; // in the world
};

#pragma once

#include "engine/Component.h"
#include "engine/Math.h"

class Entity;
class Touch;

/// What fingers do to the world of the field: a tap on the ground sends the own character there, the stick pushes it.
class PlayerController : public Component
{
public:
    /// Where the stick points to, in each frame while it is pushed.
    void JoystickMove(const Vec2& value);
    void JoystickStop();

protected:
    void updated() override;

private:
    void InputMouse();
    void Tapped();
    void EntityPickProcess(const Ref<Entity>& en);

    Ref<Touch> finger;
    Vec2 start;           // where it came down, on the interface
    bool clicked = false; // if it goes up now, it was a tap
};

#pragma once

#include "engine/Component.h"
#include "engine/Math.h"

class Entity;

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

    bool clicked = false; // if the finger goes up now, it was a tap
};

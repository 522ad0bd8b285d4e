#pragma once

#include "engine/Component.h"
#include "engine/Math.h"

class Entity;
class Touch;

/// Touch and joystick controls of the game world: taps move the own character or select an entity.
class PlayerController : public Component
{
public:
    /// Moves the character in the direction `value`, relative to the camera.
    void JoystickMove(const Vec2& value);
    void JoystickStop();

protected:
    void updated() override;

private:
    void InputMouse();
    void Tapped();
    void EntityPickProcess(const Ref<Entity>& en);

    Ref<Touch> finger;
    Vec2 start;           // start of the touch, in UI coordinates
    bool clicked = false; // the touch still counts as a tap
};

#pragma once

#include "engine/Unbuilt.h"
#include "ui/NGUIBehaviour.h"

/// The stick that moves the character.
class InterMainJoystick : public NGUIBehaviour
{
public:
    void OnTouchEnd() { UNBUILT(); }
    void SetAuto(bool on) { UNBUILT(); }
};

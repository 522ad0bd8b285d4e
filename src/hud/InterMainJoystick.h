#pragma once

#include "engine/Unbuilt.h"
#include "ui/NGUIBehaviour.h"

/// The stick that moves the character.
class InterMainJoystick : public NGUIBehaviour
{
public:
    void OnTouchEnd() { UNBUILT(); }
    /// Finds who moves the character in this scene.
    void SetPlayerController() { UNBUILT(); }
    void SetAuto(bool on) { UNBUILT(); }
};

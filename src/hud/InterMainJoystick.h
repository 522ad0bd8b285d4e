#pragma once

#include "engine/Unbuilt.h"
#include "ui/NGUIBehaviour.h"

/// The stick that moves the character, and the toggle with which it plays by itself.
class InterMainJoystick : public NGUIBehaviour
{
public:
    void OnTouchEnd() { UNBUILT(); }
    /// Finds who moves the character in this scene.
    void SetPlayerController() { UNBUILT(); }

    void SetAuto(bool on) { UNBUILT(); }
    bool GetAuto() const { UNBUILT(); }
    void OnAuto() { UNBUILT(); }
};

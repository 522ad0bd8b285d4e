#pragma once

#include "engine/GameObject.h"
#include "engine/Unbuilt.h"

/// The camera of the field.
class CameraManager : public Component
{
public:
    /// It follows the own character again.
    void ResetFollowObject() { UNBUILT(); }
};

#pragma once

#include "engine/GameObject.h"
#include "engine/Unbuilt.h"

/// The camera of the field.
class CameraManager : public Component
{
public:
    bool CameraRotation = false; // a finger turns it

    void SetFollowObject(const Ref<GameObject>& follow) { UNBUILT(); }
    /// The same from where it is.
    void ChangeFollowObject(const Ref<GameObject>& follow) { UNBUILT(); }
    /// It follows the own character again.
    void ResetFollowObject() { UNBUILT(); }
};

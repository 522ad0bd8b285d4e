#pragma once

#include "engine/Component.h"
#include "engine/GameObject.h"
#include "engine/Unbuilt.h"

/// The camera of the field, which is below its object: it stays behind and above what it follows. While that is nothing, it
/// looks at the place where the own character is to be.
class CameraManager : public Component
{
public:
    bool CameraRotation = false; // a finger turns it

    void SetFollowObject(const Ref<GameObject>& follow);
    /// The same from where it is.
    void ChangeFollowObject(const Ref<GameObject>& follow) { followobject = follow; }
    /// It follows the own character again.
    void ResetFollowObject() { UNBUILT(); }
    void Shake(int32_t intensity) { UNBUILT(); }

protected:
    void afterUpdated() override;
    Priority priority() const override { return Priority::Camera; }

private:
    Ref<GameObject> followobject;
};

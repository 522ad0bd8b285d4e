#pragma once

#include "engine/Physics.h"

#include <set>

/// Fades the models that stand between the camera and the own character. Each takes a CamRayFadeComponent.
class CameraBtwCharObj : public Component
{
public:
    /// These are in the way now.
    void HitProcess(const std::vector<RayHit>& hits);
    /// Once a frame: fades those, and brings back what is no longer in the way.
    void ProcessUpdate();

private:
    std::set<Ref<GameObject>> fadeAllObjList, hitObjectList;
};

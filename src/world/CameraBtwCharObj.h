#pragma once

#include "engine/Physics.h"

#include <set>

/// Fades models between the camera and its target. Adds a CamRayFadeComponent to each.
class CameraBtwCharObj : public Component
{
public:
    /// Reports an object between the camera and its target.
    void HitProcess(const Ref<GameObject>& hit);
    /// Whether an object is faded now.
    bool Fades(const Ref<GameObject>& object) const { return fadeAllObjList.contains(object); }
    /// Fades the reported objects, and restores the others. Called once a frame.
    void ProcessUpdate();

private:
    std::set<Ref<GameObject>> fadeAllObjList, hitObjectList;
};

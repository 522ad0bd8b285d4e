#pragma once

#include "engine/Physics.h"

#include <set>

/// Fades models that block the camera's view. Adds a CamRayFadeComponent to each.
class CameraBtwCharObj : public Component
{
public:
    /// Reports an object that blocks the camera's view, for the next ProcessUpdate().
    void HitProcess(const Ref<GameObject>& hit);
    /// Whether an object is faded or about to fade.
    bool Fades(const Ref<GameObject>& object) const { return fadeAllObjList.contains(object); }
    /// Fades the objects reported since the last call, and restores objects that are no longer reported. To be called once per
    /// frame.
    void ProcessUpdate();

private:
    std::set<Ref<GameObject>> fadeAllObjList, hitObjectList;
};

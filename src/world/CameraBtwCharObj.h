#pragma once

#include "engine/Physics.h"

#include <set>

/// Fades the models that stand before what the camera looks at. Each takes a CamRayFadeComponent.
class CameraBtwCharObj : public Component
{
public:
    /// This is in the way now.
    void HitProcess(const Ref<GameObject>& hit);
    /// It is see-through, or was so a moment ago.
    bool Fades(const Ref<GameObject>& object) const { return fadeAllObjList.contains(object); }
    /// Once a frame: fades those, and brings back what is no longer in the way.
    void ProcessUpdate();

private:
    std::set<Ref<GameObject>> fadeAllObjList, hitObjectList;
};

/*
 * Collects the reported objects and, once per frame, fades them or restores those no longer
 * reported.
 */
#include "world/CameraBtwCharObj.h"

#include "engine/LayoutBuilder.h"
#include "engine/Model.h"
#include "world/CamRayFadeComponent.h"

namespace
{
COMPONENT(CameraBtwCharObj)
}

void CameraBtwCharObj::HitProcess(const Ref<GameObject>& hit)
{
    // Objects without a model of their own get no fader here. If they have none already, the next
    // ProcessUpdate() drops them.
    if (hit->get<Model>()) hit->getOrAdd<CamRayFadeComponent>();
    hitObjectList.insert(hit);
    fadeAllObjList.insert(hit);
}

void CameraBtwCharObj::ProcessUpdate()
{
    std::erase_if(fadeAllObjList, [this](const Ref<GameObject>& object) {
        const auto thing = object ? object->get<CamRayFadeComponent>() : nullptr;
        const bool isHit = hitObjectList.contains(object);
        if (!thing || (!isHit && thing->isFadeInComplete())) return true;
        // Can be repeated each frame, since Fade() only sets target and speed.
        thing->Fade(!isHit, 0.5f);
        return false;
    });
    hitObjectList.clear();
}

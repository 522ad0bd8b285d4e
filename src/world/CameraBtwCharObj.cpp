#include "world/CameraBtwCharObj.h"

#include "engine/LayoutBuilder.h"
#include "engine/Model.h"
#include "world/CamRayFadeComponent.h"

namespace
{
COMPONENT(CameraBtwCharObj)
}

void CameraBtwCharObj::HitProcess(const std::vector<RayHit>& hits)
{
    for (const RayHit& hit : hits) {
        const auto object = hit.collider->object();
        if (object->get<Model>()) object->getOrAdd<CamRayFadeComponent>();
        hitObjectList.insert(object);
    }
    fadeAllObjList.insert(hitObjectList.begin(), hitObjectList.end());
}

void CameraBtwCharObj::ProcessUpdate()
{
    std::erase_if(fadeAllObjList, [this](const Ref<GameObject>& object) {
        const auto thing = object ? object->get<CamRayFadeComponent>() : nullptr;
        const bool isHit = hitObjectList.contains(object);
        if (!thing || (!isHit && thing->isFadeInComplete())) return true;
        thing->Fade(!isHit, 0.5f);
        return false;
    });
    hitObjectList.clear();
}

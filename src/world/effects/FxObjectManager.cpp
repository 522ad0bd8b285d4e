/*
 * Creates effect objects from pooled templates and keeps them in lists by owner id. LoadFxObject
 * checks that the effect may be shown, makes the copy and passes it to AddObject; RemoveObject
 * takes it out again and destroys it. The lists also serve to count the active effects against the
 * limit.
 */
#include "world/effects/FxObjectManager.h"

#include "core/LayerManager.h"
#include "engine/ContentLimits.h"
#include "engine/GameObject.h"
#include "engine/Layout.h"
#include "world/effects/AniTriggerFXManager.h"
#include "world/Entity.h"
#include "world/PoolManager.h"

namespace
{
/// Whether the maximum number of active effects is reached.
bool isFull(const std::map<int32_t, std::vector<Ref<GameObject>>>& effects)
{
    std::ptrdiff_t shown = 0;
    for (const auto& [id, list] : effects)
        shown += std::ranges::count_if(list, [](const auto& effect) { return effect && effect->isActive(); });
    return shown >= ContentLimits::mostEffects;
}
} // namespace

Ref<GameObject> FxObjectManager::LoadFxObject(const FX_Data& data, const Ref<Entity>& owner, const Ref<Entity>& target)
{
    const auto source =
        std::dynamic_pointer_cast<ObjectTemplate>(PoolManager::instance()->LoadObject(data._fxPath, data._keepMemory));
    const bool isHidden = (owner && !owner->bVisible) || (target && !target->bVisible);
    if (!source || isHidden || isFull(_fxObjectMgr)) return nullptr;
    const Ref<GameObject> copy = source->make();
    for (const auto& part : copy->getAllBelow<Component>(true)) part->object()->layer = LayerManager::TransparentFX;
    if (data._useTrail) {
        const auto model = owner ? owner->entityGO : nullptr;
        // _bonePos turns with the owner about the vertical axis. Without an owner or its model, it
        // is a world position. FireParticle later reads the position set here, and adds the offset
        // to it.
        const Vec3 place = model ? model->worldPosition() + Quat::about({0, 1, 0}, owner->GetRotation()) * data._bonePos
                                 : data._bonePos;
        copy->setWorldPosition(place);
        copy->setRotation({});
    }
    AddObject(owner ? owner->_ID : 0, copy);
    return copy;
}

void FxObjectManager::AddObject(int32_t sID, const Ref<GameObject>& obj)
{
    _fxObjectMgr[sID].push_back(obj);
    obj->name += std::to_string(sID);
}

void FxObjectManager::RemoveObject(int32_t sID, const Ref<GameObject>& obj)
{
    // This also runs for a null `obj`, so that empty references leave the list. A list without
    // effects is erased, so the map keeps no entry for an owner whose last effect has been
    // removed.
    if (const auto list = _fxObjectMgr.find(sID); list != _fxObjectMgr.end()) {
        std::erase(list->second, obj);
        if (list->second.empty()) _fxObjectMgr.erase(list);
    }
    if (!obj) return;
    obj->setActive(false);
    obj->destroy();
}

void FxObjectManager::ClearLoadingFx()
{
    for (auto& [id, list] : _fxObjectMgr) std::erase_if(list, [](const auto& obj) { return !obj; });
    // Must follow the loop above, which can leave lists empty.
    std::erase_if(_fxObjectMgr, [](const auto& entry) { return entry.second.empty(); });
}

#include "world/TriggerEventManager.h"

#include "core/LayerManager.h"
#include "engine/Physics.h"
#include "player/GameData.h"
#include "tables/rows/ZoneRows.h"
#include "tables/TableManager.h"
#include "world/CompTriggerCamTween.h"
#include "world/CompTriggerWarpZone.h"

namespace
{
/// 0 over a hole.
float groundHeight(float x, float z)
{
    const auto ground = Physics::ray({{x, 1000, z}, {0, -1, 0}}, 2000, LayerManager::DefaultMask);
    return ground ? ground->point.y : 0;
}
} // namespace

void TriggerEventManager::Build(int32_t sceneID)
{
    const auto root = GameObject::create("TriggerEventList");
    triggerWarp = GameObject::create("ZoneWarpList", root);
    triggerTween = GameObject::create("CamTweenList", root);
    TableManager* const tables = TableManager::instance();
    for (const auto* row : tables->Query("dwZoneNumber = {0} and dwServiceStep <= {1}", tables->mTableTriggerEvent,
                                         sceneID, GameData::Inst()->dwServiceStep))
        BuildData(*row);
}

void TriggerEventManager::BuildData(const _TABLE_TRIGGER_EVENT& tbl)
{
    enum { ZoneWarp = 1, CamTween };
    if (tbl.dwTrgEventType != ZoneWarp && tbl.dwTrgEventType != CamTween) return;
    const bool isGate = tbl.dwTrgEventType == ZoneWarp;
    const auto object =
        isGate ? GameObject::create("TrgZoneWarp", triggerWarp) : GameObject::create("TrgCamTween", triggerTween);
    object->layer = LayerManager::PXCX;
    const float x = (tbl.fBoxMinX + tbl.fBoxMaxX) / 2, z = (tbl.fBoxMinZ + tbl.fBoxMaxZ) / 2;
    object->setWorldPosition({x, groundHeight(x, z), z});
    const auto box = object->add<BoxCollider>();
    constexpr float height = 4;
    box->size = {tbl.fBoxMaxX - tbl.fBoxMinX, height, tbl.fBoxMaxZ - tbl.fBoxMinZ};
    box->isTrigger = true;
    if (isGate)
        object->add<CompTriggerWarpZone>()->warp = tbl.dwTrgEventValue;
    else
        object->add<CompTriggerCamTween>()->tween = tbl.dwTrgEventValue;
}

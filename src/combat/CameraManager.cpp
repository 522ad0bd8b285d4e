/*
 * Places the field camera after each update: at a fixed height above the followed object, or above
 * ReqMyPcPos if nothing is followed and loading is done. Before that it stays put.
 */
#include "combat/CameraManager.h"

#include "engine/LayoutBuilder.h"
#include "player/GameData.h"
#include "tables/rows/ZoneRows.h"
#include "tables/TableManager.h"
#include "world/SceneChanger.h"

namespace
{
COMPONENT(CameraManager)
}

void CameraManager::SetFollowObject(const Ref<GameObject>& follow)
{
    constexpr float pitch = 18;
    followobject = follow;
    // Without a row for the zone, the old rotation stays.
    if (const _TABLE_ZONE* zone = TableManager::instance()->mTableZone.Find(GameData::Inst()->curZoneID))
        object()->setRotation(Quat::euler({pitch, zone->fCamRotateY, 0}));
}

void CameraManager::afterUpdated()
{
    constexpr Vec3 height{0, 0.4f, 0};
    const auto changer = SceneChanger::Inst();
    if (followobject)
        object()->setWorldPosition(followobject->worldPosition() + height);
    else if (changer->loadingDone)
        object()->setWorldPosition(changer->ReqMyPcPos + height);
}

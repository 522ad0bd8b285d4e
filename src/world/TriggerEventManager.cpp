/*
 * Creates the trigger boxes of a zone from table rows and finds the rows whose boxes contain a
 * position. `Build` makes the two parent objects first, because `BuildData` puts each box below
 * the parent for its type. `RowsAt` reads the table and not the created objects, so it works
 * without `Build`.
 */
#include "world/TriggerEventManager.h"

#include "core/LayerManager.h"
#include "engine/ContentLimits.h"
#include "engine/Physics.h"
#include "player/GameData.h"
#include "tables/rows/ZoneRows.h"
#include "tables/TableManager.h"
#include "world/CompTriggerCamTween.h"
#include "world/CompTriggerWarpZone.h"

float TriggerEventManager::GetHeightAll(float x, float z)
{
    // The ray falls from a height of 1000 to -1000; surfaces outside this range are not found.
    const auto ground = Physics::ray({{x, 1000, z}, {0, -1, 0}}, 2000, LayerManager::DefaultMask);
    return ground ? ground->point.y : 0;
}

void TriggerEventManager::Build(int32_t sceneID)
{
    const auto root = GameObject::create("TriggerEventList");
    triggerWarp = GameObject::create("ZoneWarpList", root);
    triggerTween = GameObject::create("CamTweenList", root);
    TableManager* const tables = TableManager::instance();
    for (const auto* row :
         tables->Query("dwZoneNumber = {0} and dwServiceStep <= {1} limit {2}", tables->mTableTriggerEvent, sceneID,
                       GameData::Inst()->dwServiceStep, ContentLimits::mostTriggers))
        BuildData(*row);
}

std::vector<const _TABLE_TRIGGER_EVENT*> TriggerEventManager::RowsAt(EventType type, const Vec3& position, float offset)
{
    TableManager* const tables = TableManager::instance();
    std::vector<const _TABLE_TRIGGER_EVENT*> rows = tables->Query(
        "dwZoneNumber = {0} and dwTrgEventType = {1}", tables->mTableTriggerEvent, GameData::Inst()->curZoneID, +type);
    // A box from 10 to 20 with an offset of 2 accepts 8 to 22, edges included.
    std::erase_if(rows, [&](const _TABLE_TRIGGER_EVENT* row) {
        return position.x < row->fBoxMinX - offset || position.x > row->fBoxMaxX + offset ||
               position.z < row->fBoxMinZ - offset || position.z > row->fBoxMaxZ + offset;
    });
    return rows;
}

void TriggerEventManager::BuildData(const _TABLE_TRIGGER_EVENT& tbl)
{
    const auto type = static_cast<EventType>(tbl.dwTrgEventType);
    // Rows of other types create no object, but `RowsAt` can still return them.
    if (type != EventType::ZoneWarp && type != EventType::CamTween) return;
    const bool isGate = type == EventType::ZoneWarp;
    const auto object =
        isGate ? GameObject::create("TrgZoneWarp", triggerWarp) : GameObject::create("TrgCamTween", triggerTween);
    object->layer = LayerManager::PXCX;
    const float x = (tbl.fBoxMinX + tbl.fBoxMaxX) / 2, z = (tbl.fBoxMinZ + tbl.fBoxMaxZ) / 2;
    // The height is taken at the middle of the box only, so on a slope the ends may be above or
    // below the ground.
    object->setWorldPosition({x, GetHeightAll(x, z), z});
    const auto box = object->add<BoxCollider>();
    box->size = {tbl.fBoxMaxX - tbl.fBoxMinX, boxHeight, tbl.fBoxMaxZ - tbl.fBoxMinZ};
    box->isTrigger = true;
    if (isGate)
        object->add<CompTriggerWarpZone>()->warp = tbl.dwTrgEventValue;
    else
        object->add<CompTriggerCamTween>();
}

/*
 * Starts a zone change when the player's character touches a gate that has a row in the gate
 * table. A flag in GameData, shared by all gates, blocks further entries until it is reset.
 */
#include "world/CompTriggerWarpZone.h"

#include "engine/Physics.h"
#include "player/GameData.h"
#include "tables/rows/ZoneRows.h"
#include "tables/TableManager.h"
#include "world/EntityMgr.h"

void CompTriggerWarpZone::triggerEntered(const Ref<Collider>& other)
{
    const auto own = EntityMgr::instance()->_MyChar;
    const auto game = GameData::Inst();
    const _TABLE_WARP_ZONE* gate = TableManager::instance()->mTableWarpZone.Find(warp);
    if (!own || other != own->colliderMine || !gate || game->isWarpGateEntering) return;
    game->isWarpGateEntering = true; // reset after arrival or refusal
    // The flag is already set here, so entering again during the wait starts no second task.
    startTask([target = gate->dwWarpZoneNumber]() -> Task {
        co_await Until([] { return !GameData::Inst()->isZoneChanging; });
        EntityMgr::instance()->_MyChar->ChangeZone(target, {});
    });
}

#include "assets/PoolManager.h"
#include "combat/EnvironmentMananger.h"
#include "core/GameMain.h"
#include "core/StringMng.h"
#include "engine/Log.h"
#include "engine/Navigation.h"
#include "engine/Scene.h"
#include "features/quests/InterTutorial.h"
#include "net/protocol/packets/Player.h"
#include "net/protocol/records/User.h"
#include "net/SocketMng.h"
#include "packets/PacketManager.h"
#include "player/GameData.h"
#include "tables/rows/SkillRows.h"
#include "tables/TableManager.h"
#include "ui/NGUIManager.h"
#include "world/EntityMgr.h"
#include "world/EntityPet.h"
#include "world/SceneChanger.h"

// The own character leaves a zone, and arrives in another one.

void EntityMyself::Warp(const Vec3& userpos) { UNBUILT(); }
void EntityMyself::WarpZeroPoint()
{
    if (_navAgent) _navAgent->setEnabled(false);
    Entity& carrier = _ride ? static_cast<Entity&>(*_ride) : *this;
    carrier.entityGO->setWorldPosition({0, 100, 0});
}

void EntityMyself::PlayerRespawn(const _PACKET_RESPONSE_PLAYER_RESPAWN& data) { UNBUILT(); }
void EntityMyself::ChangeZone(int32_t zoneID, Action actionComplete)
{
    SetActionLock(false);
    const auto onReply = [this, actionComplete](const Held<_PACKET_RESPONSE_CHANGE_ZONE>& reply) {
        if (reply->nReturnCode < 1) {
            GameData::Inst()->isWarpGateEntering = false; // it can try again
            return reply->nReturnCode;
        }
        const auto windows = NGUIManager::instance();
        if (!windows->IsLoadedActive(NGType::Loading)) windows->GetUI(NGType::Loading, true)->OnOpen();
        ChangeZone2(reply->Pos.nZone, actionComplete);
        return reply->nReturnCode;
    };
    SocketMng::Inst()->PacketManager->Send_ReqChangeZone({this, onReply}, zoneID);
}

void EntityMyself::ChangeZone2(int32_t zoneID, Action actionComplete)
{
    const auto game = GameData::Inst();
    const auto windows = NGUIManager::instance();
    game->isZoneChanging = game->isMyCharZoneEntering = true;
    MoveStop();
    if (_navAgent) _navAgent->setEnabled(false);
    curaction.target = nullptr;
    if (windows->IsLoadedActive(NGType::Tutorial)) windows->GetUI(NGType::Tutorial, false)->OnClose(false);
    const auto changer = SceneChanger::Inst();
    if (actionComplete) changer->callbackLoadingDone.push_back(actionComplete);
    changer->ChangeScene(zoneID);
}

void EntityMyself::JoinZone(const Held<_CREATURE_PC>& data)
{
    const auto entities = EntityMgr::instance();
    const auto game = GameData::Inst();
    SetData(data);
    DeleteAllAbnormalStateFX();
    game->_UserData->AuraData = data->AuraData;
    entities->UpdateAuraData(_ID);
    UpdateActAura();

    Place(*data);
    if (_navAgent) _navAgent->setEnabled(true);
    if (game->gamemain && !Scenes::findObject("CameraSpot"))
        game->gamemain->SetFollowCameraObject(_ride ? _ride->entityGO : entityGO);
    std::exchange(entities->loadMyCharComplete, {})();
    SceneChanger::Inst()->loadingDone = true;
    EnvironmentMananger::Inst()->ProcessFog(true);
    PoolManager::instance()->SrcObjectCheckStart();
}

void EntityMyself::JoinZoneComplete()
{
    const auto game = GameData::Inst();
    game->isZoneChanging = game->isMyCharZoneEntering = game->isWarpGateEntering = false;
}

void EntityMyself::DungeonReadyCheck() { UNBUILT(); }
void EntityMyself::ExitDungeon(Action actionDone) { UNBUILT(actionDone); }
void EntityMyself::CheckTeleport(int32_t tableid, Callback<void(int32_t)> ret) { UNBUILT(ret); }
void EntityMyself::CheckTeleport(int32_t zoneid, const Vec3& dest, const Vec3& face, Callback<void(int32_t)> ret)
{
    UNBUILT(ret);
}
void EntityMyself::CheckTeleportZoneName(int32_t zoneid, const Vec3& dest, const Vec3& face,
                                         Callback<void(int32_t)> ret)
{
    UNBUILT(ret);
}
void EntityMyself::Teleport(int32_t zoneid, const Vec3& pos, const Vec3& face, Action ret) { UNBUILT(ret); }
void EntityMyself::UseTeleportItem(Action ret) { UNBUILT(ret); }
void EntityMyself::UpdateActAura()
{
    _moveLock = _skillLock = _attackLock = false;
    for (const _AURA_DATA& aura : GameData::Inst()->_UserData->AuraData) {
        if (aura.nAuraID == 0) continue;
        const _TABLE_AURA* const row = TableManager::instance()->mTableAura.Find(aura.nAuraID);
        if (!row) {
            Log::error(StringMng::Format("There is no aura {0}.", aura.nAuraID));
            continue;
        }
        const int32_t type = row->dwType;
        const bool locksAll = type == 101 || type == 102 || type == 105;
        _skillLock |= locksAll || type == 103;
        _attackLock |= locksAll || type == 104;
        _moveLock |= locksAll || type == 106;
    }
}

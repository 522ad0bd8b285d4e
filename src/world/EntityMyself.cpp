#include "world/EntityMyself.h"

#include "assets/AudioManager.h"
#include "assets/PoolManager.h"
#include "combat/EnvironmentMananger.h"
#include "core/GameMain.h"
#include "core/StringMng.h"
#include "engine/Log.h"
#include "engine/Navigation.h"
#include "engine/Physics.h"
#include "engine/Scene.h"
#include "engine/Time.h"
#include "features/events/EventAlarm.h"
#include "features/quests/InterTutorial.h"
#include "hud/InterBuff.h"
#include "hud/InterMainQuickSlot.h"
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
#include "world/PickFX.h"
#include "world/SceneChanger.h"

void EntityMyself::SetAutoAttackReturnPos() { UNBUILT(); }
void EntityMyself::MoveToTarget(const Ref<Entity>& target, eActType type, Callback<void(const Vec3&)> func)
{
    UNBUILT(func);
}
void EntityMyself::MoveToPosAndTarget(const Ref<Entity>& target) { UNBUILT(); }
void EntityMyself::Warp(const Vec3& userpos) { UNBUILT(); }
void EntityMyself::WarpZeroPoint()
{
    if (_navAgent) _navAgent->setEnabled(false);
    Entity& carrier = _ride ? static_cast<Entity&>(*_ride) : *this;
    carrier.entityGO->setWorldPosition({0, 100, 0});
}

void EntityMyself::AutoMove(int32_t destZone, const Vec3& destPos, Callback<void(eAutoMove)> stateAction,
                            Action startAction, const std::string& moveText, float destNear, CurrentBehaviour behaviour)
{
    UNBUILT(stateAction);
}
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
void EntityMyself::UseMugong(int32_t skillID, int32_t targetID) { UNBUILT(); }
bool EntityMyself::bIsBattle() const { return processAttack(); }

bool EntityMyself::_BattleMode()
{
    constexpr double seconds = 10;
    if (_bIsBattleMode && Time::game() - _fLastAttackTime > seconds) SetBattleMode(false);
    return _bIsBattleMode;
}

void EntityMyself::SetBattleMode(bool on)
{
    if (on) _fLastAttackTime = Time::game();
    if (std::exchange(_bIsBattleMode, on) != on)
        NGUIManager::instance()->GetUI<InterMainQuickSlot>(NGType::MainQuickSlot, true)->SetActiveSkillSlot(on);
}

void EntityMyself::NpcDisposeNotify(int32_t id) { UNBUILT(); }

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
void EntityMyself::CharacterLoadAfterJob()
{
    const auto entities = EntityMgr::instance();
    const auto game = GameData::Inst();
    colliderMine = entityGO->get<CapsuleCollider>();
    _pickFx = entityGO->getOrAdd<PickFX>();
    entities->_MyChar = this;
    AudioManager::instance()->SetListner(entityGO);
    if (game->gamemain) game->gamemain->SetFollowCameraObject(entityGO);
    std::exchange(entities->loadMyCharComplete, {})();
    entities->LoadUICharacter([game] {
        if (!game->isZoneChanging) SceneChanger::Inst()->loadingDone = true; // else the next zone is not there yet
    });
    EnvironmentMananger::Inst()->ProcessFog(true);
    PoolManager::instance()->SrcObjectCheckStart();
    SetFirstZoneEntering();
    NGUIManager::instance()->UIGameExit(false);
}

void EntityMyself::SetFirstZoneEntering()
{
    if (!std::exchange(GameData::Inst()->isFirstZoneEntering, false)) return;
    const auto windows = NGUIManager::instance();
    windows->GetUI<InterMainQuickSlot>(NGType::MainQuickSlot, true)->StartSetData();
    windows->GetUI<InterBuff>(NGType::Buff, true)->SetData();
    if (const auto alarm = EventAlarm::Get()) alarm->SetData();
}

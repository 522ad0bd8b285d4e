#include "world/EntityMyself.h"

EntityMyself::CurrentBehaviour EntityMyself::_currentBehaviour() const { UNBUILT(); }
void EntityMyself::SetCurrentBehaviour(CurrentBehaviour behaviour) { UNBUILT(); }
void EntityMyself::BehaviourCheck(bool bTarget) { UNBUILT(); }
void EntityMyself::SetAutoAttackReturnPos() { UNBUILT(); }
void EntityMyself::JoystickMove(const Vec2& value) { UNBUILT(); }
void EntityMyself::JoystickStop() { UNBUILT(); }
bool EntityMyself::MoveToPos(const Vec3& position, bool pick) { UNBUILT(); }
void EntityMyself::MoveToTarget(const Ref<Entity>& target, eActType type, Callback<void(const Vec3&)> func)
{
    UNBUILT(func);
}
void EntityMyself::MoveToPosAndTarget(const Ref<Entity>& target) { UNBUILT(); }
void EntityMyself::SetActionLock(bool block) { UNBUILT(); }
void EntityMyself::Warp(const Vec3& userpos) { UNBUILT(); }
void EntityMyself::WarpZeroPoint() { UNBUILT(); }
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
bool EntityMyself::bIsBattle() const { UNBUILT(); }
bool EntityMyself::_BattleMode() { UNBUILT(); }
void EntityMyself::SetBattleMode(bool on) { UNBUILT(); }
void EntityMyself::NpcDisposeNotify(int32_t id) { UNBUILT(); }
void EntityMyself::UpdateActAura() { UNBUILT(); }
void EntityMyself::PlayerRespawn(const _PACKET_RESPONSE_PLAYER_RESPAWN& data) { UNBUILT(); }
void EntityMyself::ChangeZone(int32_t zoneID, Action actionComplete) { UNBUILT(actionComplete); }
void EntityMyself::ChangeZone2(int32_t zoneID, Action actionComplete) { UNBUILT(actionComplete); }
void EntityMyself::JoinZone(const Held<_CREATURE_PC>& data) { UNBUILT(); }
void EntityMyself::JoinZoneComplete() { UNBUILT(); }
void EntityMyself::DungeonReadyCheck() { UNBUILT(); }
void EntityMyself::ExitDungeon(Action actionDone) { UNBUILT(actionDone); }
void EntityMyself::CharacterLoadAfterJob() { UNBUILT(); }

#include "world/EntityNpc.h"

EntityNpc::EntityNpc(int32_t id, int32_t tid) : Entity(id) { _TblID = tid; }

void EntityNpc::EntityBuild(const Held<_CREATURE_NPC>& data) { UNBUILT(); }
void EntityNpc::SetData(const Held<_CREATURE_NPC>& data) { UNBUILT(); }
void EntityNpc::LoadEventQuestFx() { UNBUILT(); }
void EntityNpc::LoadEventQuestRewardFx() { UNBUILT(); }
eFACTION EntityNpc::_faction() const { UNBUILT(); }
void EntityNpc::Tick() { UNBUILT(); }
void EntityNpc::MoveToPos(const Vec3& vDest) { UNBUILT(); }
void EntityNpc::MoveTo(const _MOVE& move) { UNBUILT(); }
void EntityNpc::Stop() { UNBUILT(); }
bool EntityNpc::IsAttackable() const { UNBUILT(); }
void EntityNpc::SetAttackState(int32_t ani, int32_t mugong, const Ref<Entity>& target) { UNBUILT(); }
void EntityNpc::SetHurt(const Vec3& pos, int32_t attackID) { UNBUILT(); }
void EntityNpc::CreatureHeal(const Held<_PACKET_BROADCAST_CREATURE_HEAL>& data) { UNBUILT(); }
void EntityNpc::SetCreatueTarget(int32_t id) { UNBUILT(); }
void EntityNpc::Dead() { UNBUILT(); }
void EntityNpc::SetVisible(bool visible) { UNBUILT(); }
void EntityNpc::SetSelectFx(bool bActive) { UNBUILT(); }
void EntityNpc::ShowAttackMark(eAttackMark eMark) { UNBUILT(); }
void EntityNpc::AttackMarkRun(int32_t skillID, int32_t targetID) { UNBUILT(); }
void EntityNpc::CheckExclamation() { UNBUILT(); }
void EntityNpc::Dispose() { UNBUILT(); }

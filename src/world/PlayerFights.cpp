#include "world/EntityPlayer.h"

// How a player fights, and whom the own character may attack.

float EntityPlayer::GetActionRange(const Doing& action) const { UNBUILT(); }
void EntityPlayer::PlayerAttackState(int32_t ani, int32_t mugong, int32_t targetID) { UNBUILT(); }
int32_t EntityPlayer::GetAttackActionID() { UNBUILT(); }
void EntityPlayer::RemoveAttackPlayer() { UNBUILT(); }
bool EntityPlayer::IsAttackable() const { UNBUILT(); }
void EntityPlayer::SetAttackState(int32_t ani, int32_t mugong, const Ref<Entity>& target) { UNBUILT(); }
void EntityPlayer::SetHurt(const Vec3& pos, int32_t attackID) { UNBUILT(); }
void EntityPlayer::AttackPlayer(int32_t skill, int32_t target) { UNBUILT(); }
void EntityPlayer::UpdateAttackState() { UNBUILT(); }
void EntityPlayer::UpdateAttackPlayer() { UNBUILT(); }
void EntityPlayer::CheckPvpMark() { UNBUILT(); }

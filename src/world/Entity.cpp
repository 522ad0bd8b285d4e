#include "world/Entity.h"

#include "world/AnimationMgr.h"

Entity::Entity(int32_t id) : _ID(id), _animationMgr(std::make_shared<AnimationMgr>()) {}

Entity::~Entity() = default;

bool Entity::isOtherPlayer() const { UNBUILT(); }
void Entity::RunTask() { UNBUILT(); }
void Entity::AddTask(Action action, double time) { UNBUILT(); }
void Entity::SetPos(const Vec3& vPos, const Quat& rot, bool braycast) { UNBUILT(); }
void Entity::SetPos(const _MOVE& move, const Quat& rot) { UNBUILT(); }
void Entity::SetRotation(const Vec3& direction) { UNBUILT(); }
void Entity::SetRotation(float yaw) { UNBUILT(); }
float Entity::GetRotation() const { UNBUILT(); }
void Entity::LookAt(const Vec3& vTargetPos) { UNBUILT(); }
bool Entity::distanceCheck(const Vec3& targetPos, float dis, bool ignoreY) const { UNBUILT(); }
bool Entity::processAttack() const { UNBUILT(); }
void Entity::processAttackLength(float seconds) { UNBUILT(); }
void Entity::DeleteAllAbnormalStateFX() { UNBUILT(); }
bool Entity::TriggerEXFxState(int32_t statusValue) const { UNBUILT(); }
void Entity::LoadShadow(float scale) { UNBUILT(); }
void Entity::ChangeShadow() { UNBUILT(); }
bool Entity::isCastShadow() const { UNBUILT(); }
void Entity::ShowShadow(bool visible) { UNBUILT(); }
void Entity::DeleteShadow() { UNBUILT(); }
void Entity::SetnameTextValue(int32_t hp) { UNBUILT(); }
void Entity::SetNameText(const std::string& name) { UNBUILT(); }
void Entity::UpdateNameColor() { UNBUILT(); }
void Entity::SetTitle(int32_t nTitleID) { UNBUILT(); }
void Entity::Dispose() { UNBUILT(); }
void Entity::AttackMarkRun(int32_t skillID) { UNBUILT(); }

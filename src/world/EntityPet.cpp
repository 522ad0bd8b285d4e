#include "world/EntityPet.h"

#include "world/EntityPlayer.h"

EntityPet::EntityPet(const _PET_DATA& PetData, bool ride, const Ref<EntityPlayer>& owner)
    : Entity(owner ? owner->_ID : 0), _PetData(PetData), _ride(ride), _parents(owner)
{
}

void EntityPet::EntityBuild(Action done) { UNBUILT(done); }
void EntityPet::AttackReq() { UNBUILT(); }
void EntityPet::UseUserSkill() { UNBUILT(); }
void EntityPet::SendPetAttack(const Ref<Entity>& target, int32_t motion, int32_t skillID) { UNBUILT(); }
void EntityPet::PetAttackState(int32_t ani, int32_t mugong, int32_t targetID) { UNBUILT(); }
void EntityPet::Tick() { UNBUILT(); }
void EntityPet::MoveTick() { UNBUILT(); }
void EntityPet::MoveToPos(const Vec3& vDest) { UNBUILT(); }
void EntityPet::Stop() { UNBUILT(); }
void EntityPet::SetAttackState(int32_t ani, int32_t mugong, const Ref<Entity>& target) { UNBUILT(); }
void EntityPet::SetVisible(bool visible) { UNBUILT(); }
void EntityPet::Dispose() { UNBUILT(); }

#pragma once

#include "world/Entity.h"

class EntityPlayer;

/// The companion of a player, or what he rides.
class EntityPet : public Entity
{
public:
    EntityPet(const _PET_DATA& PetData, bool ride, const Ref<EntityPlayer>& owner);

    _PET_DATA _PetData;
    const bool _ride; // a mount
    const Ref<EntityPlayer> _parents;
    float attachHeight = 0; // of its saddle

    /// Asks for its model. The callback runs in any case: without one, `entityGO` is none.
    void EntityBuild(Action done);

    // ---- Its fights
    /// The own pet helps with a plain attack.
    void AttackReq();
    /// The own pet's skill.
    void UseUserSkill();
    /// The own pet attacks at once, and tells the server.
    virtual void SendPetAttack(const Ref<Entity>& target, int32_t motion, int32_t skillID);
    /// As the server says, as soon as it has come near enough.
    void PetAttackState(int32_t ani, int32_t mugong, int32_t targetID);

    void Tick() override;
    void MoveTick() override;
    void MoveToPos(const Vec3& vDest) override;
    void Stop() override;
    void SetAttackState(int32_t ani, int32_t mugong, const Ref<Entity>& target) override;
    void SetVisible(bool visible) override;
    void Dispose() override;
};

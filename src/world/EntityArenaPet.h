#pragma once

#include "world/EntityPet.h"

/// The companion of a fighter: it strikes when he does, and he resolves its blows.
class EntityArenaPet : public EntityPet
{
public:
    using EntityPet::EntityPet;

    void SendPetAttack(const Ref<Entity>& target, int32_t motion, int32_t skillID) override;
};

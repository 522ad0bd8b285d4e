#pragma once

#include "world/EntityPet.h"

/// Pet of an arena fighter. Attacks together with the fighter, which computes the results.
class EntityArenaPet : public EntityPet
{
public:
    using EntityPet::EntityPet;

    void SendPetAttack(const Ref<Entity>& target, int32_t motion, int32_t skillID) override;
};

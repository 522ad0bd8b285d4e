#pragma once

#include "engine/Callback.h"
#include "world/Entity.h"

#include <vector>

class EntityPlayer;
class Model;
class ObjectTemplate;
struct _TABLE_CREATURE;

/// Pet or mount of a player.
class EntityPet : public Entity
{
public:
    EntityPet(const _PET_DATA& PetData, bool ride, const Ref<EntityPlayer>& owner);

    _PET_DATA _PetData;
    const bool _ride; // a mount
    const Ref<EntityPlayer> _parents;
    float attachHeight = 0; // height of its saddle

    /// Loads the model, then runs `done`. `entityGO` stays null if there is no model.
    void EntityBuild(Action done);
    /// Shows the summon effect.
    void Summon_UseFx();
    /// Places the pet beside its player.
    void StandBeside();

    // ---- Combat
    /// Makes the pet attack its player's target, with a random skill or a basic attack, unless the cooldown of the chosen skill
    /// prevents the attack.
    void AttackReq();
    /// Makes the pet use its quick slot skill on the player's target, or else on an enemy nearby.
    void UseUserSkill();
    int32_t userSkillID() const { return userSkill_._ID; }
    /// Starts an attack on `target`, and reports it to the server. EntityArenaPet reports it to its arena fighter instead.
    virtual void SendPetAttack(const Ref<Entity>& target, int32_t motion, int32_t skillID);
    /// Shows an attack that the server has reported, once the pet is near enough.
    void PetAttackState(int32_t ani, int32_t mugong, int32_t targetID);

    void Tick() override;
    void MoveTick() override;
    void MoveToPos(const Vec3& vDest) override;
    void Stop() override;
    void SetAttackState(int32_t ani, int32_t mugong, const Ref<Entity>& target) override;
    void SetVisible(bool visible) override;
    bool HasFigure() const override;
    void Dispose() override;

private:
    struct PetAttackInfo
    {
        int32_t _ID = 0; // skill; 0: a basic attack
        int32_t _Motion = 0;
    };

    void Arrived(const _TABLE_CREATURE& creature, const ObjectTemplate& look);
    void skillSetting(const _TABLE_CREATURE& creature);
    PetAttackInfo GetAttackMotion() const;
    void AttackMove(const Ref<Entity>& en, Action func);
    void WalkTo(const Vec3& place, Action arrived = {});

    std::vector<Ref<Model>> models_;      // without those of the rider
    std::vector<PetAttackInfo> petSkill_; // chosen at random
    PetAttackInfo userSkill_;
    bool isWalking_ = false;
    Action _arriveCallback;
    double busyUntil_ = 0; // game time; fights until then, and does not follow
};

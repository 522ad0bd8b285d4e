#pragma once

#include "engine/Callback.h"
#include "world/Entity.h"

#include <vector>

class EntityPlayer;
class Model;
class ObjectTemplate;
struct _TABLE_CREATURE;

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
    /// It has just been called.
    void Summon_UseFx();
    /// At its player's side.
    void StandBeside();

    // ---- Its fights
    /// The own pet helps with a plain attack.
    void AttackReq();
    /// The own pet's skill.
    void UseUserSkill();
    int32_t userSkillID() const { return userSkill_._ID; }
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
    bool HasFigure() const override;
    void Dispose() override;

private:
    struct PetAttackInfo
    {
        int32_t _ID = 0; // of the skill; 0: a plain attack
        int32_t _Motion = 0;
    };

    void Arrived(const _TABLE_CREATURE& creature, const ObjectTemplate& look);
    void skillSetting(const _TABLE_CREATURE& creature);
    PetAttackInfo GetAttackMotion() const;
    void AttackMove(const Ref<Entity>& en, Action func);
    void WalkTo(const Vec3& place, Action arrived = {});

    std::vector<Ref<Model>> models_;      // not those of its rider
    std::vector<PetAttackInfo> petSkill_; // it chooses among them
    PetAttackInfo userSkill_;
    bool isWalking_ = false;
    Action _arriveCallback;
    double busyUntil_ = 0; // it fights, and does not follow; by Time::game()
};

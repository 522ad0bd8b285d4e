#pragma once

#include "engine/Ref.h"
#include "engine/Slots.h"
#include "net/protocol/Enums.h"

class Animator;
class Entity;
class EntityPet;
class GameObject;

/// Through which the game moves a figure: it knows by which values and triggers the controllers of figures are told what
/// to do.
class AnimationMgr
{
public:
    Ref<Animator> _animator;
    bool armed = false;         // it holds a weapon
    bool canattackani2 = false; // it has a second plain attack
    float deadlength = 2;       // seconds that it takes to die

    /// Finds the animator of a model, and what it can do.
    void Init(const Ref<GameObject>& model);
    /// The same; one without a controller gets that of the class.
    void Init2(const Ref<GameObject>& model, eCLASS weaponclass);
    void ChangeController(eCLASS wclass);
    /// It can move.
    bool isInitialized() const;

    // ---- All
    void SetDie(bool die);
    float GetDieLength() const;
    void SetSpeed(float speed); // of all its movements
    void SetTalk(bool talk);    // it rests from its work, and lowers its weapon
    void SetAttackSpeed(float speed);

    // ---- Players
    void SetArmed(bool isArmed);
    /// It runs, or the mount does.
    void SetMove(bool move, const Held<EntityPet>& ride = {});
    void SetRide(bool ride);
    /// Rider and mount run in step.
    void syncRide(const EntityPet& ride);
    void SetAttack(int32_t ani, int32_t mugong, float speed);
    void SetHurt();
    void SetBreath();
    void SetEmotion(int32_t nIndex, bool repeat);
    void SetLastSpecialAttack();

    // ---- NPCs and pets
    void SetNPCMove(bool move, bool run);
    void SetNPCHurt();
    void SetNPCAttack(int32_t ani, int32_t mugong, Entity& entity);
    /// The blow at the end of its spell does not come any more.
    void BreakCasting();

private:
    // Some models cannot move.
    void set(const char* name, float value);
    void trigger(const char* name);

    double castsUntil_ = 0; // 0: it has no spell
};

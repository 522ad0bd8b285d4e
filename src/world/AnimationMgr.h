#pragma once

#include "engine/Ref.h"
#include "engine/Slots.h"
#include "net/protocol/Enums.h"

class Animator;
class Entity;
class EntityPet;
class GameObject;

/// Animation interface of a figure: sets the parameters and triggers of its animator.
class AnimationMgr
{
public:
    Ref<Animator> _animator;
    bool armed = false;         // holds a weapon
    bool canattackani2 = false; // has a second basic attack
    float deadlength = 2;       // length of the death animation in seconds

    /// Finds the animator of a model, and sets `canattackani2` and `deadlength` from its clips.
    void Init(const Ref<GameObject>& model);
    /// Loads the animator controller for the class `weaponclass` if the model's animator has none, and then calls Init().
    void Init2(const Ref<GameObject>& model, eCLASS weaponclass);
    void ChangeController(eCLASS wclass);
    /// Whether the model has an animator with a controller.
    bool isInitialized() const;

    // ---- All figures
    void SetDie(bool die);
    float GetDieLength() const;
    void SetSpeed(float speed); // of all animations
    void SetTalk(bool talk);    // interrupts the work animation, and lowers the weapon
    void SetAttackSpeed(float speed);

    // ---- Players
    void SetArmed(bool isArmed);
    /// Starts or stops the run animation. `ride`: the character's mount, which runs with it.
    void SetMove(bool move, const Held<EntityPet>& ride = {});
    void SetRide(bool ride);
    /// Synchronizes the run animations of rider and mount.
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
    /// Interrupts the casting animation with the hurt animation. Does nothing if the figure is not casting.
    void BreakCasting();

private:
    // Does nothing for a model without an animator.
    void set(const char* name, float value);
    void trigger(const char* name);

    double castsUntil_ = 0; // game time when the cast ends; 0: not casting
};

#pragma once

#include "engine/Callback.h"
#include "engine/Math.h"
#include "engine/Ref.h"
#include "engine/Slots.h"
#include "net/protocol/records/Creatures.h"

#include <array>
#include <map>
#include <set>
#include <string>

class AniEventTrigger;
class AnimationMgr;
class BoxCollider;
class GameObject;
class UIEntityText;
enum class eCREATURETYPE : int32_t;
enum class eDamageText : int32_t;
struct _PACKET_BROADCAST_CREATURE_ATTACK;
struct _PACKET_BROADCAST_CREATURE_HEAL;

/// Base class for players, pets, NPCs, monsters and similar objects in a zone, and for their figures in windows. EntityMgr owns
/// the entities of a zone, except for pets and mounts, which their player owns.
class Entity : public Object
{
public:
    explicit Entity(int32_t id = 0);
    ~Entity() override;

    // ---- Identity
    int32_t _ID = 0;    // unique in the zone, assigned by the server; a pet has the id of its player
    int32_t _TblID = 0; // row of the creature table
    eCREATURETYPE _type{};
    std::string Name;
    eGENDER gender{};        // players only
    Held<_CREATURE_PC> info; // players only
    virtual eFACTION _faction() const { return {}; }
    /// Whether this entity in the zone is another player's character, pet or mount. False for the fighters of the single arena
    /// and their pets.
    bool isOtherPlayer() const;

    // ---- Model: null until it is loaded
    Ref<GameObject> entityGO;
    Ref<AniEventTrigger> _AniTrigger;
    Ref<BoxCollider> _collider; // touch area and size; null for the player's character and scenery
    Ref<UIEntityText> entityText;
    const Held<AnimationMgr> _animationMgr; // never null

    // ---- Called each frame, in this order
    virtual void Tick() {}
    virtual void MoveTick() {}
    /// Runs the next scheduled action, if it is due.
    void RunTask();
    /// Schedules an action for RunTask(). `time`: game time at which the action is due.
    void AddTask(Action action, double time);

    // ---- Position
    Vec3 _vTargetPos; // destination
    float _fSpeed = 1;
    /// Sets the position and, if the entity is visible, the rotation. `braycast`: puts the entity on the ground at that
    /// position; if there is no ground, the entity keeps its old position.
    void SetPos(const Vec3& vPos, const Quat& rot, bool braycast);
    /// Calls the other SetPos() to put the entity on the ground at the start of `move`, facing the end of the move. `rot`:
    /// rotation if the move has no horizontal direction.
    void SetPos(const _MOVE& move, const Quat& rot);
    void SetRotation(const Vec3& direction); // horizontal; a zero vector changes nothing
    void SetRotation(float yaw);             // degrees
    float GetRotation() const;
    void LookAt(const Vec3& vTargetPos);
    /// Whether `targetPos` is within the distance `dis` of the entity. Always true if `targetPos` is the zero vector.
    bool distanceCheck(const Vec3& targetPos, float dis, bool ignoreY = true) const;
    virtual void MoveToPos(const Vec3& vDest) {}
    /// Starts a movement that the server has reported. Has no effect on the player's own character.
    virtual void MoveTo(const _MOVE& move) {}
    virtual void Stop() {}

    // ---- State and combat
    int32_t curHp = 0, curMP = 0;
    bool _bIsDead = false;
    float _OffenceRange = 1.2f; // attack range
    float _UnitRadius = 0.3f;   // radius; extends the range of attackers
    /// Whether the rules allow the player's character to attack this entity. Does not consider whether the entity is dead.
    virtual bool IsAttackable() const { return false; }
    /// Handles the packet about an attack by this entity or its pet. Plays the attack animation, unless this client has already
    /// started it.
    void Attack(const Held<_PACKET_BROADCAST_CREATURE_ATTACK>& attackresult);
    /// Starts to attack `target` with the animation `ani`. `mugong`: id of the skill; 0 for a basic attack.
    virtual void SetAttackState(int32_t ani, int32_t mugong, const Ref<Entity>& target) {}
    bool processAttack() const; // an attack is in progress
    void processAttackLength(float seconds = 0.3f);
    /// Updates HP and MP after an attack or heal on this entity. Shows the damage or healing only if its source is visible.
    void PlayDamage(int32_t nAttackerID, const _TARGET& tar);
    /// Updates this entity's HP and MP after its own attack, and shows the change of HP.
    void AttakerHPUpdate(const std::array<int32_t, 50>& nPoint);
    virtual void SetHurt(const Vec3& pos, int32_t attackID) {}
    virtual void CreatureHeal(const Held<_PACKET_BROADCAST_CREATURE_HEAL>& data) {}
    virtual void SetCreatueTarget(int32_t id) {}
    /// Marks the entity as dead, and starts the death animation.
    virtual void Dead();

    // ---- Appearance
    bool bVisible = true;
    virtual void SetVisible(bool visible) {}
    /// Whether the entity's model is to be shown, and not only its name.
    virtual bool HasFigure() const { return bVisible && !hidesSpeaker_; }
    /// Sets whether the entity's model is hidden for a conversation, because it covers a participant.
    void HideForTalk(bool hides);
    virtual void GenderChange() {}
    void ShowDamageText(eDamageText type, const std::string& strDamage, const Ref<Entity>& attacker = {},
                        bool addDamage = false);
    virtual void SetSelectFx(bool bActive) {}              // ring below the target of the player's character
    std::map<int32_t, Ref<GameObject>> dicAbnormalStateFx; // aura effects, by aura id
    void DeleteAllAbnormalStateFX();
    std::set<int32_t> dicTriggerEXFxState; // states that enable other effects; 100: smoke while running
    /// Whether the effect state `statusValue` is set. State 100 stands for special smoke while running. Pets and mounts have
    /// the states of their player.
    bool TriggerEXFxState(int32_t statusValue) const;

    /// Kind of mark on the ground that shows the area of an attack.
    enum class eAttackMark : int32_t { attack, direct, skill90d, skill180d, skill360d };
    virtual void ShowAttackMark(eAttackMark eMark) {}
    /// Shows the ground mark for an attack of this entity with a skill. For another player's attack, only if the target is the
    /// player's character.
    virtual void AttackMarkRun(int32_t skillID, int32_t targetID) {}

    // Adds a shadow: a real one or a blob, as set by the player.
    void LoadShadow(float scale);
    void ChangeShadow();
    bool isCastShadow() const;
    void DeleteShadow();

    // ---- Texts above its head
    void SetnameTextValue(int32_t hp);
    void SetNameText(const std::string& name);
    void UpdateNameColor();
    void SetTitle(int32_t nTitleID); // 0: none
    virtual void CheckExclamation() {}

    // ---- Sounds
    int32_t _3dAudioSrc = 0;  // kind of its sound sources: see PoolManager
    bool eventEntity = false; // its sounds belong to the player's character

    /// Releases the resources of an entity that is removed, such as its effects and scheduled actions.
    virtual void Dispose();

protected:
    /// Shows the ground mark for a skill, if it has one. For an unknown `skillID`, shows the mark of a basic attack.
    void AttackMarkRun(int32_t skillID);
    virtual void AttackPlayer(int32_t skill, int32_t target) {}

private:
    friend class EntityMgr; // calls endLife()

    void SetAddDamage(size_t kind, int32_t damage, const Ref<Entity>& attacker);
    void FlashAfterHit();

    bool hidesSpeaker_ = false;
    std::multimap<double, Action> _TaskQueue;
    double _processTime = 0;
    double nextFlash_ = 0; // earliest time of the next flash after a hit, in Time::real()
    Ref<GameObject> goShadowBlop;
};

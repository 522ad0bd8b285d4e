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

/// Anything that stands in the zone: players, pets, NPCs, monsters, scenery. EntityMgr owns it, except for pets and mounts
/// (owned by their player) and figures in windows. Functions that a kind of entity does not support do nothing.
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
    /// Whether this is another player, or the pet of one. False for fighters of the single arena.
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
    /// Runs at most one scheduled action.
    void RunTask();
    /// Schedules an action. `time`: game time.
    void AddTask(Action action, double time);

    // ---- Position
    Vec3 _vTargetPos; // destination
    float _fSpeed = 1;
    /// Sets the position and, if the entity is visible, the rotation. `braycast`: puts the entity on the ground at that
    /// position; if there is no ground, the entity keeps its old position.
    void SetPos(const Vec3& vPos, const Quat& rot, bool braycast);
    /// Places the entity on the ground at the start of the move, facing its end. `rot`: used if the move has no direction.
    void SetPos(const _MOVE& move, const Quat& rot);
    void SetRotation(const Vec3& direction); // horizontal; a zero vector changes nothing
    void SetRotation(float yaw);             // degrees
    float GetRotation() const;
    void LookAt(const Vec3& vTargetPos);
    /// Whether `targetPos` is within the distance `dis` of the entity. Always true if `targetPos` is the zero vector.
    bool distanceCheck(const Vec3& targetPos, float dis, bool ignoreY = true) const;
    virtual void MoveToPos(const Vec3& vDest) {}
    /// Follows a movement from the server.
    virtual void MoveTo(const _MOVE& move) {}
    virtual void Stop() {}

    // ---- State and combat
    int32_t curHp = 0, curMP = 0;
    bool _bIsDead = false;
    float _OffenceRange = 1.2f; // attack range
    float _UnitRadius = 0.3f;   // radius; extends the range of attackers
    /// Whether the player's character can attack this entity.
    virtual bool IsAttackable() const { return false; }
    /// Shows an attack by this entity, as reported by the server.
    void Attack(const Held<_PACKET_BROADCAST_CREATURE_ATTACK>& attackresult);
    /// Starts the attack animation, and its hits on `target`. `mugong`: skill; 0: a basic attack.
    virtual void SetAttackState(int32_t ani, int32_t mugong, const Ref<Entity>& target) {}
    bool processAttack() const; // an attack is in progress
    void processAttackLength(float seconds = 0.3f);
    /// Shows the result of an attack or heal on this entity.
    void PlayDamage(int32_t nAttackerID, const _TARGET& tar);
    /// Shows how an attack by this entity has changed its own HP.
    void AttakerHPUpdate(const std::array<int32_t, 50>& nPoint);
    virtual void SetHurt(const Vec3& pos, int32_t attackID) {}
    virtual void CreatureHeal(const Held<_PACKET_BROADCAST_CREATURE_HEAL>& data) {}
    virtual void SetCreatueTarget(int32_t id) {}
    /// Starts the death animation. EntityMgr::Dead removes the entity later.
    virtual void Dead();

    // ---- Appearance
    bool bVisible = true;
    virtual void SetVisible(bool visible) {}
    /// Whether the figure is visible, and not only the name.
    virtual bool HasFigure() const { return bVisible && !hidesSpeaker_; }
    /// Hides the entity while it stands in front of a speaker in a conversation.
    void HideForTalk(bool hides);
    virtual void GenderChange() {}
    void ShowDamageText(eDamageText type, const std::string& strDamage, const Ref<Entity>& attacker = {},
                        bool addDamage = false);
    virtual void SetSelectFx(bool bActive) {}              // ring below the target of the player's character
    std::map<int32_t, Ref<GameObject>> dicAbnormalStateFx; // aura effects, by aura id
    void DeleteAllAbnormalStateFX();
    std::set<int32_t> dicTriggerEXFxState; // states that enable other effects; 100: smoke while running
    /// Whether a state is set that enables other effects, such as 100 for smoke while running. A pet has the states of its
    /// player.
    bool TriggerEXFxState(int32_t statusValue) const;

    /// Area mark on the ground: the shape that an attack covers.
    enum class eAttackMark : int32_t { attack, direct, skill90d, skill180d, skill360d };
    virtual void ShowAttackMark(eAttackMark eMark) {}
    /// Shows the area mark of a skill, if this attacker has marks and this target may see them.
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

    /// Releases the effects and scheduled actions, at the end of the entity or its model.
    virtual void Dispose();

protected:
    /// Shows the area mark of a skill.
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

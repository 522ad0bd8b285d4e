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

/// Whoever and whatever stands in the zone. EntityMgr owns it; only pets and mounts belong to their player, and figures in
/// windows to their window. What a kind of entity does not do, does nothing here.
class Entity : public Object
{
public:
    explicit Entity(int32_t id = 0);
    ~Entity() override;

    // ---- Who it is
    int32_t _ID = 0;    // in the zone, as the server gave it; a pet has that of its player
    int32_t _TblID = 0; // of its row in the creature table
    eCREATURETYPE _type{};
    std::string Name;
    eGENDER gender{};        // of a player
    Held<_CREATURE_PC> info; // of a player
    virtual eFACTION _faction() const { return {}; }
    /// Another player, or his pet; not the fighters of the single arena.
    bool isOtherPlayer() const;

    // ---- Its model. All of this is none until that is there
    Ref<GameObject> entityGO;
    Ref<AniEventTrigger> _AniTrigger;
    Ref<BoxCollider>
        _collider; // of all but the own character and scenery: where it can be touched, and how large it is
    Ref<UIEntityText> entityText;
    const Held<AnimationMgr> _animationMgr; // always there

    // ---- In every frame, in this order
    virtual void Tick() {}
    virtual void MoveTick() {}
    /// At most one that is due.
    void RunTask();
    /// Runs it later: `time` is one of Time::game().
    void AddTask(Action action, double time);

    // ---- Where it is
    Vec3 _vTargetPos; // where it is walking to
    float _fSpeed = 1;
    /// Places it and turns it, unless it is hidden. With `braycast` it comes down to the ground; without any, it stays.
    void SetPos(const Vec3& vPos, const Quat& rot, bool braycast);
    /// On the ground where the move began, facing where it leads to; if that is nowhere, as given.
    void SetPos(const _MOVE& move, const Quat& rot);
    void SetRotation(const Vec3& direction); // on the map; none changes nothing
    void SetRotation(float yaw);             // degrees
    float GetRotation() const;
    void LookAt(const Vec3& vTargetPos);
    /// A zero vector is always near.
    bool distanceCheck(const Vec3& targetPos, float dis, bool ignoreY = true) const;
    virtual void MoveToPos(const Vec3& vDest) {}
    /// As the server says.
    virtual void MoveTo(const _MOVE& move) {}
    virtual void Stop() {}

    // ---- How it is, and fights
    int32_t curHp = 0, curMP = 0;
    bool _bIsDead = false;
    float _OffenceRange = 1.2f; // how far it reaches
    float _UnitRadius = 0.3f;   // by which others reach it earlier
    /// By the own character.
    virtual bool IsAttackable() const { return false; }
    /// It attacks somebody.
    void Attack(const Held<_PACKET_BROADCAST_CREATURE_ATTACK>& attackresult);
    /// Its movement, and who is hit by it; `mugong`: the skill, 0 for a plain attack.
    virtual void SetAttackState(int32_t ani, int32_t mugong, const Ref<Entity>& target) {}
    bool processAttack() const; // it is still at it
    void processAttackLength(float seconds = 0.3f);
    /// What an attack, or a heal, did to it.
    void PlayDamage(int32_t nAttackerID, const _TARGET& tar);
    /// What its own attack did to it.
    void AttakerHPUpdate(const std::array<int32_t, 50>& nPoint);
    virtual void SetHurt(const Vec3& pos, int32_t attackID) {}
    virtual void CreatureHeal(const Held<_PACKET_BROADCAST_CREATURE_HEAL>& data) {}
    virtual void SetCreatueTarget(int32_t id) {}
    /// It falls. EntityMgr::Dead removes it then.
    virtual void Dead();

    // ---- How it looks
    bool bVisible = true;
    virtual void SetVisible(bool visible) {}
    /// There is more of it to be seen than a name.
    virtual bool HasFigure() const { return bVisible && !hidesSpeaker_; }
    /// It stands before whoever talks: until that is over, nothing of it is to be seen.
    void HideForTalk(bool hides);
    virtual void GenderChange() {}
    void ShowDamageText(eDamageText type, const std::string& strDamage, const Ref<Entity>& attacker = {},
                        bool addDamage = false);
    virtual void SetSelectFx(bool bActive) {}              // the ring below the own character's target
    std::map<int32_t, Ref<GameObject>> dicAbnormalStateFx; // the effects of its auras, by their id
    void DeleteAllAbnormalStateFX();
    std::set<int32_t> dicTriggerEXFxState; // effects that others depend on; 100: smoke when it runs
    /// A pet has the state of its player.
    bool TriggerEXFxState(int32_t statusValue) const;

    /// The shape that an attack covers, on the ground.
    enum class eAttackMark : int32_t { attack, direct, skill90d, skill180d, skill360d };
    virtual void ShowAttackMark(eAttackMark eMark) {}
    /// Shows that of a skill, where this attacker has marks, and this target is to see them.
    virtual void AttackMarkRun(int32_t skillID, int32_t targetID) {}

    // Its shadow: a real one or a blob, as the player has set it.
    void LoadShadow(float scale);
    void ChangeShadow();
    bool isCastShadow() const;
    void DeleteShadow();

    // ---- Over its head
    void SetnameTextValue(int32_t hp);
    void SetNameText(const std::string& name);
    void UpdateNameColor();
    void SetTitle(int32_t nTitleID); // none for 0
    virtual void CheckExclamation() {}

    // ---- Its sounds
    int32_t _3dAudioSrc = 0;  // the kind of source that they come from, of the PoolManager's two
    bool eventEntity = false; // they come from the own character

    /// Its end, and that of its model.
    virtual void Dispose();

protected:
    /// Shows the mark of this skill.
    void AttackMarkRun(int32_t skillID);
    virtual void AttackPlayer(int32_t skill, int32_t target) {}

private:
    friend class EntityMgr; // ends its life

    void SetAddDamage(size_t kind, int32_t damage, const Ref<Entity>& attacker);

    bool hidesSpeaker_ = false;
    std::multimap<double, Action> _TaskQueue;
    double _processTime = 0;
    Ref<GameObject> goShadowBlop;
};

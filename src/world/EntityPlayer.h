#pragma once

#include "world/Entity.h"

#include <deque>
#include <optional>
#include <vector>

class EntityPet;
class NavAgent;
class NavMove;
class PlayerBuildChar;
struct _TABLE_EFFECTGOODS;

/// A character of a player.
class EntityPlayer : public Entity
{
public:
    explicit EntityPlayer(int32_t id = 0);
    ~EntityPlayer() override;

    const Held<PlayerBuildChar> _PBC; // its figure
    /// Asks for its figure.
    void EntityBuild(const Held<_CREATURE_PC>& data);
    /// A newer record, also while its figure is on its way.
    void SetData(const Held<_CREATURE_PC>& data);
    /// All that it wears has come: until then nobody sees it.
    void ShowDressed();
    bool isDressed() const { return isDressed_; }

    // ---- What it is doing
    enum class eAction : int32_t { _Stand, _Move, _Attack, _Rest };
    enum class eActType : int32_t { _None, _AutoMove, _QuestHunt }; // why it moves
    struct Doing
    {
        eAction action{};
        Ref<Entity> target;
        Vec3 destination;
        int32_t level = 0; // 1: it is on its way, or there
        float range = 0;   // as near as this is there
        int32_t skill = 0; // to use there
        eActType actType{};
    };
    Doing curaction;
    /// From how far that can begin.
    float GetActionRange(const Doing& action) const;
    /// How near it comes to somebody whom it talks with, in metres.
    float TalkRange() const { return _ride ? 2.4f : 1.7f; } // a horse is long, and so is a spear
    /// The next step of it.
    virtual void RunAction();
    virtual void MoveStop();
    /// It has a rest.
    void StandDown();

    // ---- On the ground: those of its mount while it rides
    Ref<NavMove> _navmove;
    Ref<NavAgent> _navAgent;
    /// Where the record says, with its mount.
    void Place(const _CREATURE_PC& data);
    /// What walks: its mount while it rides.
    Entity& carrier();

    // ---- Its fights
    /// As soon as it has come near enough.
    void PlayerAttackState(int32_t ani, int32_t mugong, int32_t targetID);
    /// The movement of its next plain attack.
    int32_t GetAttackActionID();
    std::map<uint32_t, float> attackPlayerInfo; // players whom it attacked, and for how many seconds that still counts
    void RemoveAttackPlayer();

    // ---- What it can do
    int32_t nfightingPower() const;
    void UpdateAbility(const std::array<float, 110>& fAbility);
    void LevelUp();
    void PlayFx_HP(); // it drank a potion
    void PlayFx_MP();

    // ---- What it wears
    /// In its record, and on its model.
    void UpdateEquipItem(const _CREATURE_PC& creaturePC);

    // ---- Effects that were bought
    enum class eEGType : int32_t { _None, _Weapon, _Body, _Stamp, _RunSmoke };
    bool bEffectSkip = false; // what it wears changes without effects
    void UpdateEffectData(const std::array<_EFFECT_DATA, 4>& newEffectData, bool bUI);
    void DeleteAllEffectGood();
    /// What is below its feet belongs to the mount while it rides.
    void RideEffectGood(bool ride);
    /// The next of its own smokes, or else this one.
    std::string GetRunSmokeName(const std::string& runsmoke);

    // ---- Companions
    Held<EntityPet> _pet, _ride; // with their models: it rides `_ride`
    /// Those of its record.
    void PetLoad();
    /// The same after a newer record: also none, or others.
    void PetEuipUpdate();
    void InsertPet(const _PET_DATA& PetData, bool bRider);
    void DeletePet();
    /// It dismounts, at its next Tick().
    void DeleteRide();
    /// Mounts; without a mount it dismounts, the own character by asking the server. False if it does not ride.
    bool RideOn(const Held<EntityPet>& pet);

    eFACTION _faction() const override;
    void Tick() override;
    void MoveTick() override;
    void MoveToPos(const Vec3& vDest) override;
    void MoveTo(const _MOVE& move) override;
    void Stop() override;
    bool IsAttackable() const override;
    void SetAttackState(int32_t ani, int32_t mugong, const Ref<Entity>& target) override;
    void SetHurt(const Vec3& pos, int32_t attackID) override;
    void CreatureHeal(const Held<_PACKET_BROADCAST_CREATURE_HEAL>& data) override;
    void SetVisible(bool visible) override;
    bool HasFigure() const override;
    void GenderChange() override;
    void SetSelectFx(bool bActive) override;
    void ShowAttackMark(eAttackMark eMark) override;
    void AttackMarkRun(int32_t skillID, int32_t targetID) override;
    void Dispose() override;

protected:
    /// Its figure stands in the zone.
    virtual void CharacterLoadAfterJob() {}
    void SetPoints(int32_t hp, int32_t mp);
    void AttackPlayer(int32_t skill, int32_t target) override;
    void Begin(const Doing& action);
    static bool isBoss(const Entity& entity);
    /// Goes there, as near as it has to be.
    void AttackMove(const Ref<Entity>& en, int32_t skill, Action func);
    Action _arriveCallback;

private:
    bool isDressed_ = false;
    void funcCharacterLoadAfterJob();
    void LoadSelectFx();
    void moveExceptionCallBack(const Vec3& pos);
    void Walk();
    void Follow(const Entity& target);
    void Steer();

    // Its fights
    struct attackState
    {
        int32_t _ani = 0, _mugong = 0, _targetID = 0;
    };
    std::deque<attackState> _attackStateList; // that it has not shown yet
    std::optional<_MOVE> moveAfterAttacks_;   // the last one that came meanwhile
    int32_t _LastAction = 0;                  // the movement of its last plain attack
    float Reach(const Doing& action) const;
    void UpdateAttackState();
    void UpdateAttackPlayer();
    void RecallAttacks();
    void CheckPvpMark();
    bool IsAttackableInField(const _CREATURE_PC& own) const;

    // Effects
    struct EffectGood
    {
        int32_t effectID = 0;
        std::vector<std::string> fxNames; // of its smoke
        size_t currentFxName = 0;
        Ref<GameObject> fxObject;
    };
    std::map<eEGType, EffectGood> dicEffectGood; // also while `fxObject` is on its way
    int32_t GetEffectID(eEGType key) const;
    void AddEffectGood(int32_t tableId, bool playerUI);
    void LoadEffectGood(eEGType type, const std::string& path, bool playerUI);
    void DeleteEffectGood(eEGType egType);
    Ref<GameObject> _selectfx;
    bool isSelected_ = false;
    std::map<eAttackMark, Ref<GameObject>> _listAttakMark;
    void LoadAttackMark();

    // Companions
    Held<EntityPet> loadingPet_, loadingRide_; // their models are on their way
    void PetArrived(bool bRider);
    void SetPetIconFX(bool bRider, bool active) const;
    bool isDeleteRide = false;
    void UseMover(const Ref<GameObject>& mover, bool walks);
    void FixedUpdateDeleteRide();
};

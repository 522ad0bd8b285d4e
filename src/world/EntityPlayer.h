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

/// Character of a player, in the zone or in a window.
class EntityPlayer : public Entity
{
public:
    explicit EntityPlayer(int32_t id = 0);
    ~EntityPlayer() override;

    const Held<PlayerBuildChar> _PBC; // figure
    /// Loads the character's model.
    void EntityBuild(const Held<_CREATURE_PC>& data);
    /// Updates the character from a newer record. Also works while the model is loading.
    void SetData(const Held<_CREATURE_PC>& data);
    /// Allows the character to be visible, now that its equipment is loaded.
    void ShowDressed();
    bool isDressed() const { return isDressed_; }

    // ---- Current action
    enum class eAction : int32_t { _Stand, _Move, _Attack, _Rest };
    enum class eActType : int32_t { _None, _AutoMove, _QuestHunt }; // reason for the movement
    struct Doing
    {
        eAction action{};
        Ref<Entity> target;
        Vec3 destination;
        int32_t level = 0; // 1: moving, or arrived
        float range = 0;   // distance that counts as arrival
        int32_t skill = 0; // to use on arrival
        eActType actType{};
    };
    Doing curaction;
    /// Returns the distance from which an action can begin.
    float GetActionRange(const Doing& action) const;
    /// Returns the distance for conversations, in metres.
    float TalkRange() const { return _ride ? 2.4f : 1.7f; } // space for a horse, or a spear
    /// Continues the current action.
    virtual void RunAction();
    virtual void MoveStop();
    /// Plays the resting animation.
    void StandDown();

    // ---- Navigation: components of the mount while riding
    Ref<NavMove> _navmove;
    Ref<NavAgent> _navAgent;
    /// Calls SetPos() with the position and direction in `data`: on the mount while the character is riding, otherwise on the
    /// character itself.
    void Place(const _CREATURE_PC& data);
    /// Returns the mount while the character is riding, otherwise the character itself.
    Entity& carrier();

    // ---- Combat
    /// Queues an attack that the server has reported, for the character to show.
    void PlayerAttackState(int32_t ani, int32_t mugong, int32_t targetID);
    /// Returns the animation of the next basic attack.
    int32_t GetAttackActionID();
    std::map<uint32_t, float> attackPlayerInfo; // players attacked by this one; seconds until that expires
    void RemoveAttackPlayer();

    // ---- Abilities
    int32_t nfightingPower() const;
    void UpdateAbility(const std::array<float, 110>& fAbility);
    void LevelUp();
    void PlayFx_HP(); // effect of a potion
    void PlayFx_MP();

    // ---- Equipment
    /// Stores new equipment in the character's record. Does not change the model.
    void UpdateEquipItem(const _CREATURE_PC& creaturePC);

    // ---- Purchased effects
    enum class eEGType : int32_t { _None, _Weapon, _Body, _Stamp, _RunSmoke };
    bool bEffectSkip = false; // ignores changes of the effects
    void UpdateEffectData(const std::array<_EFFECT_DATA, 4>& newEffectData, bool bUI);
    void DeleteAllEffectGood();
    /// Moves the purchased ground effect to the mount, or back to the character.
    void RideEffectGood(bool ride);
    /// Returns the next variant of the purchased smoke effect. Returns `runsmoke` if there is none, or if it is hidden.
    std::string GetRunSmokeName(const std::string& runsmoke);

    // ---- Pet and mount
    Held<EntityPet> _pet, _ride; // with loaded models; `_ride`: mounted now
    /// Loads the pet in the character's record, and also the mount if the character may ride.
    void PetLoad();
    /// Updates the pet and the mount after a change of the character's record.
    void PetEuipUpdate();
    void InsertPet(const _PET_DATA& PetData, bool bRider);
    void DeletePet();
    /// Makes the character dismount in Tick(), and discards a mount that is still loading.
    void DeleteRide();
    /// Mounts `pet`. If `pet` is null, the player's own character dismounts, and other characters stay on their mounts. Returns
    /// false if `pet` is null and the character is not riding.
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
    /// Hook for the setup steps of a subclass. Called after the character's model has been added to the zone.
    virtual void CharacterLoadAfterJob() {}
    void SetPoints(int32_t hp, int32_t mp);
    void AttackPlayer(int32_t skill, int32_t target) override;
    void Begin(const Doing& action);
    static bool isBoss(const Entity& entity);
    /// Moves towards an entity to attack it, and runs `func` on arrival.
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

    // Combat
    struct attackState
    {
        int32_t _ani = 0, _mugong = 0, _targetID = 0;
    };
    std::deque<attackState> _attackStateList; // attacks that are not shown yet
    std::optional<_MOVE> moveAfterAttacks_;   // last movement received during attacks
    int32_t _LastAction = 0;                  // animation of the last basic attack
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
        std::vector<std::string> fxNames; // variants of a smoke effect
        size_t currentFxName = 0;
        Ref<GameObject> fxObject;
    };
    std::map<eEGType, EffectGood> dicEffectGood; // also while `fxObject` is loading
    int32_t GetEffectID(eEGType key) const;
    void AddEffectGood(int32_t tableId, bool playerUI);
    void LoadEffectGood(eEGType type, const std::string& path, bool playerUI);
    void DeleteEffectGood(eEGType egType);
    Ref<GameObject> _selectfx;
    bool isSelected_ = false;
    std::map<eAttackMark, Ref<GameObject>> _listAttakMark;
    void LoadAttackMark();

    // Pet and mount
    Held<EntityPet> loadingPet_, loadingRide_; // their models are loading
    void PetArrived(bool bRider);
    void SetPetIconFX(bool bRider, bool active) const;
    bool isDeleteRide = false;
    void UseMover(const Ref<GameObject>& mover, bool walks);
    void FixedUpdateDeleteRide();
};

#pragma once

#include "core/Mode.h"
#include "engine/Callback.h"
#include "engine/text/UserText.h"
#include "world/EntityPlayer.h"
#include "world/ShortestWarp.h"

class CapsuleCollider;
class InterQuickQuest;
class PickFX;
struct QuestInfo;
struct _PACKET_RESPONSE_PLAYER_RESPAWN;
struct _TABLE_SKILL;

/// The player's own character. Moves at once (client-side prediction), and reports its position to the server.
class EntityMyself : public EntityPlayer
{
public:
    using EntityPlayer::EntityPlayer;

    Ref<CapsuleCollider> colliderMine;
    Ref<PickFX> _pickFx; // marks where the player tapped

    // ---- Behaviour, by the player or automatic: OwnMovement.cpp
    MODE_STATES(CurrentBehaviour, Normal, AutoPlay, MainQuest, SubQuest, WeeklyQuest, GuildQuest, UserAction, Dead,
                NormalAttack, DungeonReady, AutoPlayReturn)
    /// Returns the behaviour that was requested last.
    CurrentBehaviour _currentBehaviour() const;
    /// Requests a behaviour. The change happens in Tick(), not immediately.
    void SetCurrentBehaviour(CurrentBehaviour behaviour);
    /// Ends `behaviour` if it is active, and prevents it from resuming after an action of the player.
    void Drop(CurrentBehaviour behaviour);
    /// Interrupts an automatic behaviour for an action of the player. `bTarget`: the action has a target.
    void BehaviourCheck(bool bTarget);

    // ---- Automatic play (auto-hunt): OwnHunt.cpp
    /// Stores the current position as the place to which automatic play can return.
    void SetAutoAttackReturnPos();
    /// Clears the result of the last target search.
    void InitTargetSearch() { _targetSearch = {}; }
    /// Sets the toggle for automatic play, beside the joystick.
    static void SetAuto(bool on);
    static bool GetAuto();
    /// Starts automatic play, and ends it once `isDone` returns true. The player can end it earlier.
    void HuntUntil(std::function<bool()> isDone);
    Held<QuestInfo> questdata; // current quest
    /// Attaches the quest arrow and its ring to an object.
    void AttachArrow(const Ref<GameObject>& tr);

    // ---- Movement: OwnMovement.cpp
    /// Moves the character in the direction `value`, relative to the camera. To be called in each frame until JoystickStop().
    void JoystickMove(const Vec2& value);
    void JoystickStop();
    using EntityPlayer::MoveToPos;
    /// Requests a movement to a position. Returns false if it is refused, for example because the character is dead or already
    /// there. `pick`: marks the position.
    bool MoveToPos(const Vec3& position, bool pick);
    /// Moves into range of a target, to attack or to talk. `func` runs on arrival, or at once if the movement is refused.
    void MoveToTarget(const Ref<Entity>& target, eActType type, Callback<void(const Vec3&)> func = {});
    /// Moves to `target`. On arrival, attacks an enemy, or talks to an NPC.
    void MoveToPosAndTarget(const Ref<Entity>& target);
    /// Whether the player is using the joystick, or a tapped destination is still marked.
    bool isUserInputMove() const;
    /// Whether the character must stay where the player has moved it, because an area attack (telegraph) is announced nearby.
    /// Automatic behaviour then attacks only targets in reach.
    bool StaysOutOfTelegraph() const;
    void MoveStop() override;
    /// Cancels the character's current movement to a destination, and blocks or unblocks its attacks, its automatic behaviour
    /// and further movements to destinations.
    void SetActionLock(bool block);
    /// Pauses or resumes the character's automatic behaviour and its movement to destinations, such as for a cut-scene.
    void Pause(bool on) { isPaused_ = on; }
    /// Blocks or unblocks movement.
    void MoveLock(bool moveLock) { _moveLock = moveLock; }
    void Warp(const Vec3& userpos);
    /// Moves the character high above the zone, where it waits until the ground is loaded.
    void WarpZeroPoint();
    /// Hides the character far below the ground while an arena fighter represents it.
    void WarpBelow();
    float sendMovePckDistance = 1; // metres between position updates to the server

    // ---- Auto-travel, also through other zones: OwnTravel.cpp. Teleport: OwnZones.cpp
    enum class eAutoMove : int32_t { _None, _Near, _Stop, _Done };
    void AutoMove(int32_t destZone, const Vec3& destPos, Callback<void(eAutoMove)> stateAction, Action startAction,
                  const std::string& moveText, float destNear, CurrentBehaviour behaviour);
    bool isTravelling() const { return autoMoving; }
    /// Lets the player choose between walking and teleporting to the creature `tableid`, if there is a choice. `ret` gets 0 for
    /// walking, or 1 after a teleport.
    void CheckTeleport(int32_t tableid, Callback<void(int32_t)> ret);
    void CheckTeleport(int32_t zoneid, const Vec3& dest, const Vec3& face, Callback<void(int32_t)> ret);
    void CheckTeleportZoneName(int32_t zoneid, const Vec3& dest, const Vec3& face, Callback<void(int32_t)> ret);
    void Teleport(int32_t zoneid, const Vec3& pos, const Vec3& face, Action ret);
    void UseTeleportItem(Action ret);

    // ---- Combat: OwnFights.cpp
    /// Returns the current target; null if it is dead.
    Ref<Entity> SelectedTarget() const;
    /// Returns the current target if the player may attack it, otherwise null.
    Ref<Entity> Opponent() const;
    /// Selects the next enemy nearby. If the character already has an enemy as its target, also tries to attack the new one.
    void ChooseNextEnemy();
    /// Returns the enemy that the player has chosen, or else the result of FindNearEnemyEntity().
    Ref<Entity> EnemyAtHand() const;
    /// Whether a requested skill is still pending.
    bool SkillWaits() const;
    /// Uses a skill, or a basic attack if `skillID` is 0. `targetID`: preferred target; 0: the current target.
    void UseMugong(int32_t skillID, int32_t targetID);
    bool bIsBattle() const; // attacking, or about to attack
    /// Whether battle mode is on. Battle mode ends ten seconds after the last SetBattleMode(true), such as for an attack.
    bool _BattleMode();
    void SetBattleMode(bool on);
    int32_t attackSerialID = 0;       // of the last attack; shared with the pet
    int32_t assailant = 0;            // id of the last attacker, while the character had no target; 0: none
    bool SkillLockActionMode = false; // uses skills without their animations
    /// Clears the current target if it is the creature `id`.
    void NpcDisposeNotify(int32_t id);
    /// Blocks or unblocks movement, attacks and skills, as the auras of the player's character require.
    void UpdateActAura();

    // ---- Death: OwnZones.cpp
    int32_t killmeID = 0;
    UserText killmeName, killmeMunpaName;
    bool hasBegun = false; // the killer acted in self-defence: the player had attacked first
    void PlayerRespawn(const _PACKET_RESPONSE_PLAYER_RESPAWN& data);

    // ---- Zone changes: OwnZones.cpp
    void ChangeZone(int32_t zoneID, Action actionComplete);
    /// Loads the zone `zoneID`, in which the server has already placed the character.
    void ChangeZone2(int32_t zoneID, Action actionComplete);
    /// Updates the character from the record `data`, and prepares it for the zone that it enters.
    void JoinZone(const Held<_CREATURE_PC>& data);
    void JoinZoneComplete();
    void DungeonReadyCheck();
    void ExitDungeon(Action actionDone);

    void Tick() override;
    void MoveTick() override;
    void RunAction() override;
    void MoveTo(const _MOVE& move) override;
    void Dead() override;
    void SetHurt(const Vec3& pos, int32_t attackID) override;
    void GenderChange() override;

protected:
    void CharacterLoadAfterJob() override;

private:
    // Behaviour
    Mode<EntityMyself, CurrentBehaviour> _behaviour{this};
    CurrentBehaviour _preBehaviour = CurrentBehaviour::Normal; // resumed after an action of the player
    void Normal_Init()
    {
        huntEnds_ = nullptr;
        QuestCancel();
    }
    bool isToldOtherwise() const { return _behaviour.Get() != _behaviour.Prev(); } // another behaviour was requested
    void UserAction_Proc();
    void GoBack();
    void Dead_Init();
    bool toggleAutoKey = false; // automatic play was on when the character died in a dungeon

    // Movement
    enum class MoveInputType { _None, _Touch, _Joystick } _moveType{};
    bool isLed_ = false;   // the character is where the player has moved it, or on the way there
    float myMoveAmout = 0; // metres that the joystick moves the character in this frame
    Vec3 _lastSendPos;     // last position sent to the server
    bool _moveLock = false;
    bool _bIsLockAction = false;
    bool isPaused_ = false;
    bool CannotMove() const;
    bool WaitsForWords() const;
    struct Blow
    {
        double at = -INFINITY; // game time
        int32_t from = 0;
    };
    Blow lastBlow_;
    void ReleaseTarget();
    void JoystickStep();
    void SendMoveReq(eMOVETYPE type);
    void SendRun();
    eMOVETYPE lastSentMove_ = eMOVETYPE::MOVETYPE_RUN;
    Vec3 CalculateDestPos(const Entity& en) const;

    // Combat
    bool _skillLock = false, _attackLock = false;
    bool _bIsBattleMode = false;
    double _fLastAttackTime = 0;
    double deltaAttackTime = 0;                // game time of the next check at the target
    std::optional<Doing> ActionBuffer;         // requested by the player; starts after the current attack
    Callback<void(const Vec3&)> QuestMoveDone; // runs on arrival at the target
    void SelectTarget(const Ref<Entity>& target);
    static void ShowTarget(const Ref<Entity>& target);
    Ref<Entity> chosen_;
    float chosenWithin_ = 0; // metres: the choice ends beyond this distance
    void Choose(const Ref<Entity>& enemy);
    void DeselectDistantEnemy();
    std::vector<int32_t> chosenBefore_; // enemies already chosen, until the next pause
    void ArriveAtMovedTarget();
    bool isAtTarget();
    bool reaches(const Ref<Entity>& target) const; // with a basic attack
    void TargetValidAct();
    void GoOnFighting();
    void AttackCommond();
    void funcAutoAttack();
    void SendAttack(const Ref<Entity>& target, int32_t motion, int32_t skillID);
    void AttackEndCallBack();
    void HelpItself(int32_t skillID);
    void StartCoolTime(int32_t skillID) const;
    Ref<Entity> TargetOfSkill(const _TABLE_SKILL& skill, const Ref<Entity>& chosen);
    void NormalAttack_Proc();
    float _HPDelay = 0, _MPDelay = 0; // seconds until the next automatic potion
    void AutoHealing();

    // Automatic play
    struct ActionInfo
    {
        Ref<Entity> _target;
        int32_t _targetType = 2; // as in the skill table: enemies
    } _targetSearch;
    double FindNearEnemyTick = 0;  // game time of the last search
    float timeSecNotFindEnemy = 0; // seconds without an enemy
    Vec3 autoAttackReturnPos;
    const _TABLE_SKILL* ReadyAutoSkill() const;
    void targetSearch();
    void QuestCancel(bool hunts = false);
    void questInit(const Held<QuestInfo>& q);
    void questProc(const Held<QuestInfo>& q);
    void questTerm(void (InterQuickQuest::*highlight)(bool)) const;
    Ref<GameObject> questArrow, questPlayerSelect;
    Vec3 currentQuestPos; // target of the arrow
    void ArrowFx();
    void SetQuestArrow(bool active);
    void QuestArrow();
    bool EndHunt();
    void AutoPlay_Init();
    void AutoPlay_Proc();
    void AutoPlayReturn_Init();
    void AutoPlayReturn_Proc();
    void MainQuest_Init();
    void MainQuest_Proc();
    void MainQuest_Term();
    void SubQuest_Init();
    void SubQuest_Proc();
    void SubQuest_Term();
    void WeeklyQuest_Init();
    void WeeklyQuest_Proc();
    void WeeklyQuest_Term();

    // Auto-travel
    TaskHandle crAutoMove;
    std::function<bool()> huntEnds_;                // null: started by the player
    bool autoMoving = false;                        // in progress
    std::vector<ShortestWarpNode> autoMoveNodeList; // zones of the route
    Vec3 autoMoveDestPos;
    float autoMoveDestNearDist = 0; // distance that counts as arrival
    bool isAutoRiding = false;      // calls the mount as soon as possible
    Task ProcessAutoMove(std::string moveText, Action startAction, Callback<void(eAutoMove)> stateAction,
                         eAutoMove arrival, CurrentBehaviour behaviour);
    void AutoMoveExecute();
    void Arrive();
    void AutoMoveStop();
    void AutoMoveDataClear();
    bool IsAtDestination() const;
    std::optional<Vec3> PlaceBeside(const Vec3& goal, bool hasSettled) const;
    Task Settle(Vec3 goal);
    TaskHandle settling_;
    void OnAutoRiding();

    // Zone changes
    Callback<void(int32_t)> ZoneMoveDone; // gets 1 on arrival
    void SetFirstZoneEntering();
    void AskToTeleport(const std::string& question, const _POS& target, Callback<void(int32_t)> ret);
    void RequestTeleport(const _POS& target, Action ret);
    void WarpTo(const Vec3& place);
    void RefreshDungeons();
};

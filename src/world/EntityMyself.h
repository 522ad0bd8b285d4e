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

/// The player's own character.
class EntityMyself : public EntityPlayer
{
public:
    using EntityPlayer::EntityPlayer;

    Ref<CapsuleCollider> colliderMine;
    Ref<PickFX> _pickFx; // marks where the player tapped

    // ---- Who decides what it does, the player or itself: OwnMovement.cpp
    MODE_STATES(CurrentBehaviour, Normal, AutoPlay, MainQuest, SubQuest, WeeklyQuest, GuildQuest, UserAction, Dead,
                NormalAttack, DungeonReady, AutoPlayReturn)
    /// The one that was asked for last.
    CurrentBehaviour _currentBehaviour() const;
    /// From the next frame on.
    void SetCurrentBehaviour(CurrentBehaviour behaviour);
    /// It does that no longer, also not after what the player has tapped.
    void Drop(CurrentBehaviour behaviour);
    /// The player tapped something else meanwhile; `bTarget`: somebody.
    void BehaviourCheck(bool bTarget);

    // ---- It plays by itself: OwnHunt.cpp
    /// Automatic play comes back to where it stands now.
    void SetAutoAttackReturnPos();
    /// Automatic play looks for another target.
    void InitTargetSearch() { _targetSearch = {}; }
    /// The toggle beside the stick, with which it does that.
    static void SetAuto(bool on);
    static bool GetAuto();
    /// It does that for a task, until that is done or the player steers. What he has switched on himself goes on.
    void HuntUntil(std::function<bool()> isDone);
    Held<QuestInfo> questdata; // the quest that it plays
    /// The arrow that shows the way, and its ring, go with this one.
    void AttachArrow(const Ref<GameObject>& tr);

    // ---- It walks: OwnMovement.cpp
    /// In this direction, as the player sees it, until JoystickStop(). Each call is a step.
    void JoystickMove(const Vec2& value);
    void JoystickStop();
    using EntityPlayer::MoveToPos;
    /// False when it cannot, or is there. `pick`: marks the place.
    bool MoveToPos(const Vec3& position, bool pick);
    /// To deal with him: to fight, or to talk. The callback runs when it is there, or at once when it cannot go.
    void MoveToTarget(const Ref<Entity>& target, eActType type, Callback<void(const Vec3&)> func = {});
    /// The same for those who are large: first to a place before him.
    void MoveToPosAndTarget(const Ref<Entity>& target);
    /// It goes where the player wants it to go, and not by itself.
    bool isUserInputMove() const;
    /// The player has led it off red ground, and wanted nothing else since: it takes no step by itself until the blow has
    /// landed, and only strikes whom it reaches from there.
    bool StaysOutOfTelegraph() const;
    void MoveStop() override;
    /// It stops, and does nothing more until it is unlocked.
    void SetActionLock(bool block);
    /// It does nothing while the player sees something else, and goes on afterwards with whatever it was doing.
    void Pause(bool on) { isPaused_ = on; }
    /// The player cannot move it.
    void MoveLock(bool moveLock) { _moveLock = moveLock; }
    void Warp(const Vec3& userpos);
    /// Waits high above everything while there is no ground.
    void WarpZeroPoint();
    /// Waits far below the ground, unseen, while a fighter of the arena stands for it.
    void WarpBelow();
    float sendMovePckDistance = 1; // after so many metres the server hears where it is

    // ---- It travels, also through other zones: OwnTravel.cpp; what asks first: OwnZones.cpp
    enum class eAutoMove : int32_t { _None, _Near, _Stop, _Done };
    void AutoMove(int32_t destZone, const Vec3& destPos, Callback<void(eAutoMove)> stateAction, Action startAction,
                  const std::string& moveText, float destNear, CurrentBehaviour behaviour);
    bool isTravelling() const { return autoMoving; }
    /// Asks whether to walk or to teleport, if it is far. The answer: 0 to walk, 1 when it is there.
    void CheckTeleport(int32_t tableid, Callback<void(int32_t)> ret);
    void CheckTeleport(int32_t zoneid, const Vec3& dest, const Vec3& face, Callback<void(int32_t)> ret);
    void CheckTeleportZoneName(int32_t zoneid, const Vec3& dest, const Vec3& face, Callback<void(int32_t)> ret);
    void Teleport(int32_t zoneid, const Vec3& pos, const Vec3& face, Action ret);
    void UseTeleportItem(Action ret);

    // ---- It fights: OwnFights.cpp
    /// Whom it is dealing with, unless he is dead.
    Ref<Entity> SelectedTarget() const;
    /// The same if the player may attack him.
    Ref<Entity> Opponent() const;
    /// The next one from the nearest on. It is for him from now on that the character strikes, once it is to.
    void ChooseNextEnemy();
    /// Whom the player has chosen, so or by a tap, until he runs off; or else the nearest.
    Ref<Entity> EnemyAtHand() const;
    /// The player has asked for a skill, and it has not come to that yet. A plain attack would take its place.
    bool SkillWaits() const;
    /// 0: a plain attack; 0: whoever is selected.
    void UseMugong(int32_t skillID, int32_t targetID);
    bool bIsBattle() const; // or is about to strike
    /// It ends by itself, ten seconds after the last attack.
    bool _BattleMode();
    void SetBattleMode(bool on);
    int32_t attackSerialID = 0;       // of its last attack, and its pet's
    int32_t assailant = 0;            // who hurt it while it had no target
    bool SkillLockActionMode = false; // it uses skills without their movements
    /// This one is gone, or dead.
    void NpcDisposeNotify(int32_t id);
    /// What it cannot do because of its auras.
    void UpdateActAura();

    // ---- It died: OwnZones.cpp
    int32_t killmeID = 0;
    UserText killmeName, killmeMunpaName;
    bool hasBegun = false; // the fight in the field in which another player has felled it
    void PlayerRespawn(const _PACKET_RESPONSE_PLAYER_RESPAWN& data);

    // ---- It goes to another zone: OwnZones.cpp
    void ChangeZone(int32_t zoneID, Action actionComplete);
    /// The server has allowed it already.
    void ChangeZone2(int32_t zoneID, Action actionComplete);
    /// Stands where the record says, in a zone that has just been loaded.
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
    // Who decides
    Mode<EntityMyself, CurrentBehaviour> _behaviour{this};
    CurrentBehaviour _preBehaviour = CurrentBehaviour::Normal; // it goes on with that when it has done what was tapped
    void Normal_Init()
    {
        huntEnds_ = nullptr;
        QuestCancel();
    }
    bool isToldOtherwise() const { return _behaviour.Get() != _behaviour.Prev(); } // what it does from now on
    void UserAction_Proc();
    void GoBack();
    void Dead_Init();
    bool toggleAutoKey = false; // it played by itself when it died in a dungeon

    // It walks
    enum class MoveInputType { _None, _Touch, _Joystick } _moveType{};
    bool isLed_ = false;   // it stands where the player has led it, or is on the way there
    float myMoveAmout = 0; // metres that the stick pushes it in this frame
    Vec3 _lastSendPos;     // where the server knows it is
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

    // It fights
    bool _skillLock = false, _attackLock = false;
    bool _bIsBattleMode = false;
    double _fLastAttackTime = 0;
    double deltaAttackTime = 0;                // until then it does not look again at whom it has reached
    std::optional<Doing> ActionBuffer;         // the player wants this as soon as the present attack is over
    Callback<void(const Vec3&)> QuestMoveDone; // it has reached its target
    void SelectTarget(const Ref<Entity>& target);
    static void ShowTarget(const Ref<Entity>& target);
    Ref<Entity> chosen_;
    float chosenWithin_ = 0; // metres: so long he stays it
    void Choose(const Ref<Entity>& enemy);
    void ForgetWhoIsFar();
    std::vector<int32_t> chosenBefore_; // without a fight in between
    void MeetWhoIsBeside();
    bool isAtTarget();
    bool reaches(const Ref<Entity>& target) const; // with a plain attack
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
    float _HPDelay = 0, _MPDelay = 0; // seconds until it may drink the next potion by itself
    void AutoHealing();

    // It plays by itself
    struct ActionInfo
    {
        Ref<Entity> _target;
        int32_t _targetType = 2; // as in the rows of skills: enemies
    } _targetSearch;
    double FindNearEnemyTick = 0;  // when it looked round last
    float timeSecNotFindEnemy = 0; // so long nobody has been there
    Vec3 autoAttackReturnPos;
    const _TABLE_SKILL* ReadyAutoSkill() const;
    void targetSearch();
    void QuestCancel(bool hunts = false);
    void questInit(const Held<QuestInfo>& q);
    void questProc(const Held<QuestInfo>& q);
    void questTerm(void (InterQuickQuest::*highlight)(bool)) const;
    Ref<GameObject> questArrow, questPlayerSelect;
    Vec3 currentQuestPos; // where the arrow points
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

    // It travels
    TaskHandle crAutoMove;
    std::function<bool()> huntEnds_;                // none: the player has switched it on
    bool autoMoving = false;                        // from here to the end of it
    std::vector<ShortestWarpNode> autoMoveNodeList; // the zones on the way
    Vec3 autoMoveDestPos;
    float autoMoveDestNearDist = 0; // as near as this is there
    bool isAutoRiding = false;      // it calls its mount as soon as it can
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

    // It goes to another zone
    Callback<void(int32_t)> ZoneMoveDone; // 1: it has arrived there
    void SetFirstZoneEntering();
    void AskToTeleport(const std::string& question, const _POS& target, Callback<void(int32_t)> ret);
    void RequestTeleport(const _POS& target, Action ret);
    void WarpTo(const Vec3& place);
    void RefreshDungeons();
};

/*
 * Carries out the player's own movement of the character, by joystick or by a click on the ground,
 * and reports its position to the server. Tick() decides whether the behaviour may act,
 * RunAction() works on the current action, and MoveTick() adds the joystick step. They share
 * curaction, _moveType and the flags for locks and auto-travel. A player's input interrupts an
 * automatic behaviour, which is remembered in _preBehaviour and resumed by GoBack(). Position
 * reports end in SendMoveReq(), which stores what it sent last, so that SendRun() can space them
 * out.
 */
#include "engine/Navigation.h"
#include "engine/Time.h"
#include "features/quests/InterQuickQuest.h"
#include "hud/InterMainQuickSlot.h"
#include "hud/InterMainStatus.h"
#include "packets/PacketManager.h"
#include "player/GameData.h"
#include "ui/Windows.h"
#include "world/AnimationMgr.h"
#include "world/CameraManager.h"
#include "world/EntityMgr.h"
#include "world/EntityPet.h"
#include "world/EnvironmentMananger.h"
#include "world/GameMain.h"
#include "world/NavMove.h"
#include "world/PickFX.h"

// Movement of the player's character by the player, and position updates to the server.

void EntityMyself::Tick()
{
    // A pause or an action lock suspends only the behaviour; the base tick, the deselection and
    // the healing below go on.
    if (!isPaused_ && !_bIsLockAction) {
        AttackEndCallBack();
        const bool isInReach = isAtTarget(), walks = curaction.action == eAction::_Move && !isInReach;
        // This flag outlasts the input: after the joystick is released it stays true until
        // isToldOtherwise() holds, or a _Move action runs whose target is not yet in reach.
        isLed_ = isUserInputMove() || (isLed_ && !isToldOtherwise() && !walks);
        const bool looksAround = _currentBehaviour() == CurrentBehaviour::AutoPlay;
        // Near a telegraph, a character led by the player is left where it is, because the
        // behaviour could walk it back in. A target in reach or automatic play overrides this.
        if (isInReach || looksAround || !StaysOutOfTelegraph()) _behaviour.Proc();
    }
    EntityPlayer::Tick();
    DeselectDistantEnemy();
    AutoHealing();
}

void EntityMyself::MoveTick()
{
    EntityPlayer::MoveTick();
    const bool isPushed = _moveType == MoveInputType::_Joystick;
    if (isPushed) JoystickStep();
    // JoystickMove() resets curaction, so the action alone does not show that the joystick is
    // moving the character.
    if (isPushed || curaction.action == eAction::_Move) EnvironmentMananger::Inst()->ProcessFog(false);
}

// ---- Behaviour

EntityMyself::CurrentBehaviour EntityMyself::_currentBehaviour() const { return _behaviour.Get(); }
void EntityMyself::SetCurrentBehaviour(CurrentBehaviour behaviour) { _behaviour.Set(behaviour); }

// Clears the remembered behaviour as well as the current one; otherwise GoBack() would bring it
// back after the next interruption.
void EntityMyself::Drop(CurrentBehaviour behaviour)
{
    if (_preBehaviour == behaviour) _preBehaviour = CurrentBehaviour::Normal;
    if (_currentBehaviour() == behaviour) SetCurrentBehaviour(CurrentBehaviour::Normal);
}

// Interrupts an automatic or quest behaviour because the player has acted. Other behaviours return
// early, so a second input during UserAction does not overwrite _preBehaviour.
void EntityMyself::BehaviourCheck(bool bTarget)
{
    using enum CurrentBehaviour;
    const auto behaviour = _currentBehaviour();
    switch (behaviour) {
    case AutoPlay:
    case AutoPlayReturn:
    case MainQuest:
    case SubQuest:
    case WeeklyQuest:
    case GuildQuest: break;
    default: return;
    }
    const bool fights = bTarget && curaction.target && curaction.target->IsAttackable();
    // EndHunt() runs only without a fight, and its result decides what is remembered. For example,
    // a click on the ground during MainQuest stores MainQuest if EndHunt() returns false, and
    // Normal if it returns true.
    _preBehaviour = !fights && EndHunt() ? Normal : behaviour;
    SetCurrentBehaviour(fights ? NormalAttack : UserAction);
}

void EntityMyself::UserAction_Proc()
{
    constexpr float near = 0.5f;
    if (_preBehaviour == CurrentBehaviour::MainQuest) QuestArrow();
    // A target would block the return below for good, so a character that has come to a stand
    // gives it up.
    if (curaction.action == eAction::_Stand) curaction.target = nullptr;
    if (!curaction.target && distanceCheck(curaction.destination, near)) GoBack();
}

/// Resumes the interrupted behaviour, `_preBehaviour`. If that is automatic play, and the toggle for automatic play is off by
/// now, changes to Normal instead.
void EntityMyself::GoBack()
{
    using enum CurrentBehaviour;
    // Only the two hunting behaviours depend on the toggle: AutoPlayReturn with the toggle off
    // becomes Normal, while MainQuest is resumed either way.
    const bool hunted = _preBehaviour == AutoPlay || _preBehaviour == AutoPlayReturn;
    SetCurrentBehaviour(hunted && !GetAuto() ? Normal : _preBehaviour);
}

void EntityMyself::Dead()
{
    if (_bIsDead) return;
    EntityPlayer::Dead();
    if (const auto status = window<InterMainStatus>(NGType::MainStatus)) status->UpdateData();
    SetCurrentBehaviour(CurrentBehaviour::Dead);
    // MoveTick() looks only at _moveType, so a joystick still held would go on pushing the dead
    // character by the last step length.
    if (_moveType == MoveInputType::_Joystick) JoystickStop();
}

void EntityMyself::Dead_Init()
{
    RideOn(nullptr);
    const auto slots = window<InterMainQuickSlot>(NGType::MainQuickSlot);
    if (const int32_t pet = info->SummonPet[0].nPetID; pet > 0 && slots) slots->ReqPetDeSummon(pet);
    SetCurrentBehaviour(CurrentBehaviour::Normal);
    if (const auto quests = window<InterQuickQuest>(NGType::QuickQuest)) quests->uiQuickQuest->OnClickQuestItem();
    // Remembers automatic play across death; PlayerRespawn() and DungeonReadyCheck() read it to
    // switch back to AutoPlay.
    toggleAutoKey = GameData::Inst()->isInDungeon() && GetAuto();
}

// ---- Movement locks

void EntityMyself::SetActionLock(bool block)
{
    // Stops the character on unlocking too. This also ends auto-travel, except while
    // isWarpGateEntering is set.
    MoveStop();
    _bIsLockAction = block;
}

bool EntityMyself::CannotMove() const
{
    // Does not cover _bIsLockAction, which Tick() and RunAction() test themselves.
    return _bIsDead || _moveLock || _currentBehaviour() == CurrentBehaviour::DungeonReady;
}

// ---- Joystick

void EntityMyself::JoystickMove(const Vec2& value)
{
    _moveType = MoveInputType::_Joystick;
    // Stays zero if one of the checks below returns, so JoystickStep() then moves the character by
    // nothing although the joystick counts as held.
    myMoveAmout = 0;
    if (CannotMove() || curHp == 0) return;
    EndHunt();
    if (processAttack()) return;
    assailant = 0;
    curaction = {.destination = entityGO->worldPosition()}; // cancels the current movement
    _arriveCallback = {};
    autoMoving = false;
    _navmove->Stop();
    _animationMgr->SetMove(true, _ride);

    const auto& camera = GameData::Inst()->gamemain->cameramanager;
    // Takes only the camera's turn about the vertical axis, so its tilt does not push the
    // character into the ground or the air.
    const Quat yaw = Quat::euler({0, camera->object()->rotation().toEuler().y, 0});
    const Vec3 direction = yaw * Vec3(value.x, 0, value.y);
    if (direction != Vec3()) _navmove->object()->setWorldRotation(Quat::looking(direction));
    // The length depends on speed and frame time, not on how far the stick is pushed: speed 5 at a
    // step of 0.02 gives 0.1.
    myMoveAmout = info->fAbility[+eABILITY::RUN_SPEED] * Time::step();
    if (_pickFx) _pickFx->hideClickFX();
}

/// Moves the character ahead. The navigation agent keeps the character on the ground, and out of walls.
void EntityMyself::JoystickStep()
{
    // Goes along the rotation that JoystickMove() has set, so the character keeps walking between
    // two input events.
    const auto walker = _navmove->object();
    walker->setWorldPosition(walker->worldPosition() + walker->worldRotation() * Vec3(0, 0, myMoveAmout));
    SendRun();
}

void EntityMyself::JoystickStop()
{
    _moveType = MoveInputType::_None;
    MoveStop();
}

// ---- To a position

bool EntityMyself::MoveToPos(const Vec3& position, bool pick)
{
    constexpr float there = 0.1f;
    assailant = 0;
    // Happens even if the movement is refused below.
    SelectTarget(chosen_); // may be null
    if (CannotMove() || distanceCheck(position, there)) return false;
    EntityPlayer::MoveToPos(position);
    // Ends the loop in ProcessAutoMove(), which then clears the route and reports the outcome.
    autoMoving = false;
    ActionBuffer.reset(); // requested before this movement
    QuestMoveDone = {};
    curaction.range = there;
    if (pick)
        _pickFx->DrawClickFX(position);
    else
        _pickFx->hideClickFX();
    return true;
}

void EntityMyself::ReleaseTarget()
{
    assailant = 0;
    SelectTarget(nullptr);
}

bool EntityMyself::isUserInputMove() const
{
    // A visible click marker counts as the player's input, so code that starts or stops other
    // movement has to hide it.
    return _moveType == MoveInputType::_Joystick || (_pickFx && _pickFx->isShown());
}

bool EntityMyself::StaysOutOfTelegraph() const
{
    return isLed_ && !isToldOtherwise() && !_bIsDead && entityGO &&
           EntityMgr::instance()->IsNearTelegraph(entityGO->worldPosition(), info->fAbility[+eABILITY::RUN_SPEED],
                                                  isUserInputMove());
}

void EntityMyself::RunAction()
{
    _BattleMode(); // may end battle mode
    if (_bIsLockAction || _bIsDead || processAttack() || _currentBehaviour() == CurrentBehaviour::DungeonReady) return;
    const bool waits = _moveLock || isPaused_ || (autoMoving && WaitsForWords());
    // Acts only on a change. A lock halts the agent but keeps its path, so walking resumes by
    // itself, with the animation only if a path is left.
    if (_navAgent->isStopped != waits) { // continues after the lock
        _navAgent->isStopped = waits;
        _animationMgr->SetMove(!waits && _navAgent->hasPath(), _ride);
    }
    if (isPaused_) return;
    if (curaction.action == eAction::_Move) {
        if (curaction.level == 1) SendRun();
        if (curaction.actType == eActType::_QuestHunt && (!curaction.target || curaction.target->_bIsDead)) {
            // Cleared before the search, so that it is repeated only if the type becomes
            // _QuestHunt again.
            curaction.actType = eActType::_None;
            MoveToTarget(EntityMgr::instance()->FindNearEnemyEntity(0, true), eActType::_QuestHunt);
        }
        // A target in reach comes before the arrival of auto-travel.
        if (isAtTarget()) return TargetValidAct();
        if (autoMoving && curaction.actType == eActType::_AutoMove) {
            if (IsAtDestination()) return Arrive();
            if (isAutoRiding && _navAgent->hasPath()) OnAutoRiding();
        }
    }
    // Read before the base call, which may end the walk; the rest runs only in the tick in which
    // that happens.
    const bool walked = curaction.action == eAction::_Move, travelled = autoMoving;
    EntityPlayer::RunAction();
    if (!walked || curaction.action == eAction::_Move) return;
    ArriveAtMovedTarget();
    if (travelled) settling_ = EntityMgr::instance()->startTask(Settle(currentQuestPos)); // ends before the destination
}

/// Runs `QuestMoveDone` if the character's target is friendly, and at most a metre out of range.
void EntityMyself::ArriveAtMovedTarget()
{
    constexpr float aStep = 1;
    const auto target = curaction.target;
    if (!QuestMoveDone || !target || !target->entityGO || target->IsAttackable()) return;
    const Vec3 place = target->entityGO->worldPosition();
    // Taken out of the member before the call, so it runs once and may itself set a successor.
    // With a range of 2, it runs up to 3 metres from the target.
    if (distanceCheck(place, GetActionRange(curaction) + aStep)) std::exchange(QuestMoveDone, {})(place);
}

void EntityMyself::MoveStop()
{
    EntityPlayer::MoveStop();
    if (_pickFx) _pickFx->hideClickFX();
    // Sent after the base class has stopped the character, so that the server learns the final
    // position.
    SendMoveReq(eMOVETYPE::MOVETYPE_STOP);
    AutoMoveStop();
}

// ---- Position updates

/// Does nothing, because this client controls the movement of the player's character.
void EntityMyself::MoveTo(const _MOVE& move) {}

/// Sends the position once it is more than `sendMovePckDistance` metres from the last position that was sent.
void EntityMyself::SendRun()
{
    if (!distanceCheck(_lastSendPos, sendMovePckDistance)) SendMoveReq(eMOVETYPE::MOVETYPE_RUN);
}

void EntityMyself::SendMoveReq(eMOVETYPE type)
{
    const auto game = GameData::Inst();
    // ChangeZone2() sets this flag and JoinZoneComplete() clears it; in between, a position could
    // be taken for one in the wrong zone.
    if (game->isMyCharZoneEntering || !entityGO) return;
    const Vec3 place = entityGO->worldPosition();
    const bool isKnown = type == eMOVETYPE::MOVETYPE_STOP && lastSentMove_ == type;
    // Drops a repeated stop within a centimetre of the last report. A stop after a run is sent
    // even from the same place, because the type differs.
    if (isKnown && (place - _lastSendPos).length() < 0.01f) return;
    lastSentMove_ = type;
    _lastSendPos = place;
    const _VECTOR3 here{_lastSendPos.x, _lastSendPos.y, _lastSendPos.z};
    packets().Send_ReqMovePlayer(
        {.nZone = game->curZoneID, .eMoveType = type, .vFrom = here, .vTo = here, .nMoveFlag = +curaction.actType});
}

#include "engine/Navigation.h"
#include "engine/Time.h"
#include "world/AnimationMgr.h"
#include "world/EntityMgr.h"
#include "world/EntityPet.h"
#include "world/NavMove.h"

// Movement of players: pathfinding to the last known destination (dead reckoning, extrapolation).

void EntityPlayer::Tick()
{
    RunAction();
    if (_pet) _pet->Tick();
    if (std::exchange(isDeleteRide, false)) FixedUpdateDeleteRide();
    UpdateAttackState();
    UpdateAttackPlayer();
}

void EntityPlayer::MoveTick()
{
    if (_pet) _pet->MoveTick();
    if (_ride) _ride->MoveTick();
}

void EntityPlayer::Place(const _CREATURE_PC& data)
{
    carrier().SetPos(data.Move, Quat::looking({data.vFace.x, 0, data.vFace.z}));
    if (!_ride) return;
    entityGO->setPosition({});
    entityGO->setRotation({});
}

Entity& EntityPlayer::carrier() { return _ride ? static_cast<Entity&>(*_ride) : *this; }

void EntityPlayer::MoveToPos(const Vec3& vDest)
{
    if (entityGO && !_bIsDead) Begin({.action = eAction::_Move, .destination = vDest});
}

void EntityPlayer::MoveTo(const _MOVE& move)
{
    moveAfterAttacks_.reset();
    if (!entityGO || _bIsDead) return;
    if (!_attackStateList.empty()) {
        moveAfterAttacks_ = move;
        return;
    }
    Doing walk{.action = eAction::_Move,
               .target = EntityMgr::instance()->FindID(move.nMoveTargetID),
               .destination = {move.vTo.x, move.vTo.y, move.vTo.z},
               .range = 0.1f,
               .actType = static_cast<eActType>(move.nMoveFlag)};
    if (walk.target) walk.range = GetActionRange(walk);
    Begin(walk);
}

/// Starts an action, and drops the arrival callback of the previous action.
void EntityPlayer::Begin(const Doing& action)
{
    curaction = action;
    _vTargetPos = action.destination;
    _arriveCallback = {};
}

void EntityPlayer::StandDown()
{
    Begin({.action = eAction::_Rest});
    RunAction();
}

void EntityPlayer::RunAction()
{
    if (curaction.action == eAction::_Rest && curaction.level == 0 && !processAttack()) {
        curaction.level = 1;
        _animationMgr->SetBreath();
    }
    if (curaction.action == eAction::_Move && entityGO && !processAttack()) Walk();
}

void EntityPlayer::Walk()
{
    constexpr float _allowRange = 0.2f;
    const auto target = curaction.target && curaction.target->entityGO ? curaction.target : nullptr;
    if (target) Follow(*target);
    const bool isNear = target ? distanceCheck(target->entityGO->worldPosition(), curaction.range)
                               : distanceCheck(_vTargetPos, curaction.range + _allowRange);
    const bool isAtEnd = curaction.level == 1 && _navAgent->isActive() && !_navAgent->hasPath();
    if (isNear || isAtEnd) {
        MoveStop();
        return std::exchange(_arriveCallback, {})();
    }
    if (!_navAgent->isActive()) return Steer();
    if (curaction.level == 1) return;
    curaction.level = 1;
    _navmove->Move(curaction.destination, {this, [this](const WalkPath& path) {
                                               _vTargetPos = path.corners.back();
                                               if (!distanceCheck(_vTargetPos, 0.1f) && !_navAgent->isStopped)
                                                   _animationMgr->SetMove(true, _ride);
                                           }});
}

bool EntityPlayer::isBoss(const Entity& entity)
{
    constexpr int32_t first = 3'001'001, last = 3'001'100;
    return entity._TblID >= first && entity._TblID <= last;
}

/// Sets the character's destination to the position of `target`, and requests a new path. Ignores changes of less than half a
/// metre. For the bosses that isBoss() recognizes, uses the destination of `target` instead of its position.
void EntityPlayer::Follow(const Entity& target)
{
    constexpr float step = 0.5f;
    const Vec3 place = isBoss(target) ? target._vTargetPos : target.entityGO->worldPosition();
    if ((place - curaction.destination).length() < step) return;
    curaction.destination = place;
    curaction.level = 0;
}

/// Moves a step in a straight line towards the destination, while pathfinding is not available.
void EntityPlayer::Steer()
{
    const auto walker = _navmove->object();
    const Vec3 place = walker->worldPosition();
    Vec3 way = curaction.destination - place;
    if (_ride) way.y = 0;
    const float length = way.length();
    if (length == 0) return;
    curaction.level = 0; // uses pathfinding once it is available
    walker->setWorldRotation(Quat::looking({way.x, 0, way.z}));
    walker->setWorldPosition(place +
                             way * std::min(1.0f, info->fAbility[+eABILITY::RUN_SPEED] * Time::step() / length));
    _animationMgr->SetMove(true, _ride);
}

void EntityPlayer::MoveStop()
{
    if (_navmove) _navmove->Stop();
    _animationMgr->SetMove(false, _ride);
    curaction.action = eAction::_Stand;
    curaction.actType = eActType::_None;
    if (entityGO) curaction.destination = entityGO->worldPosition();
}

void EntityPlayer::Stop() { MoveStop(); }

/// Handles a destination that no path leads to. Moves the character directly to `pos` if isOtherPlayer() is true, otherwise
/// makes the character's current position its destination.
void EntityPlayer::moveExceptionCallBack(const Vec3& pos)
{
    if (!isOtherPlayer()) {
        curaction.destination = _vTargetPos = entityGO->worldPosition();
        return;
    }
    _navmove->SetNavEnable(false);
    _navmove->object()->setWorldPosition(pos);
    _navmove->SetNavEnable(true);
}

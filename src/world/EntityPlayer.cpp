#include "world/EntityPlayer.h"

#include "assets/AudioManager.h"
#include "combat/AniEventTrigger.h"
#include "core/UserSetting.h"
#include "engine/Navigation.h"
#include "engine/Time.h"
#include "hud/UIEntityInfo.h"
#include "hud/UIEntityText.h"
#include "net/protocol/packets/World.h"
#include "player/GameData.h"
#include "world/AnimationMgr.h"
#include "world/EntityMgr.h"
#include "world/EntityPet.h"
#include "world/NavMove.h"
#include "world/PlayerBuildChar.h"

EntityPlayer::EntityPlayer(int32_t id) : Entity(id), _PBC(std::make_shared<PlayerBuildChar>())
{
    _PBC->_animationMgr = _animationMgr;
}

EntityPlayer::~EntityPlayer() = default;

void EntityPlayer::EntityBuild(const Held<_CREATURE_PC>& data) { UNBUILT(); }
void EntityPlayer::SetData(const Held<_CREATURE_PC>& data) { UNBUILT(); }
eFACTION EntityPlayer::_faction() const { UNBUILT(); }
void EntityPlayer::Dispose() { UNBUILT(); }
void EntityPlayer::funcCharacterLoadAfterJob() { UNBUILT(); }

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

// ---- It walks

void EntityPlayer::MoveToPos(const Vec3& vDest)
{
    if (entityGO && !_bIsDead) Begin({.action = eAction::_Move, .destination = vDest});
}

void EntityPlayer::MoveTo(const _MOVE& move)
{
    if (!entityGO || _bIsDead || !_attackStateList.empty()) return;
    Doing walk{.action = eAction::_Move,
               .target = EntityMgr::instance()->FindID(move.nMoveTargetID),
               .destination = {move.vTo.x, move.vTo.y, move.vTo.z},
               .range = 0.1f,
               .actType = static_cast<eActType>(move.nMoveFlag)};
    if (walk.target) walk.range = GetActionRange(walk);
    Begin(walk);
}

/// What it was on its way to do is forgotten.
void EntityPlayer::Begin(const Doing& action)
{
    curaction = action;
    _vTargetPos = action.destination;
    _arriveCallback = {};
}

void EntityPlayer::RunAction()
{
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
                                               if (!distanceCheck(_vTargetPos, 0.1f)) _animationMgr->SetMove(true, _ride);
                                           }});
}

/// Asks for a new way when the target has left the place where the old one leads. That of a boss is where it is going.
void EntityPlayer::Follow(const Entity& target)
{
    constexpr int32_t firstBoss = 3'001'001, lastBoss = 3'001'100;
    constexpr float step = 0.5f;
    const bool isBoss = target._TblID >= firstBoss && target._TblID <= lastBoss;
    const Vec3 place = isBoss ? target._vTargetPos : target.entityGO->worldPosition();
    if ((place - curaction.destination).length() < step) return;
    curaction.destination = place;
    curaction.level = 0;
}

/// Straight ahead, where there are no ways to be found.
void EntityPlayer::Steer()
{
    const auto walker = _navmove->object();
    const Vec3 place = walker->worldPosition();
    Vec3 way = curaction.destination - place;
    if (_ride) way.y = 0;
    const float length = way.length();
    if (length == 0) return;
    curaction.level = 0; // as soon as there are ways, it takes them
    walker->setWorldRotation(Quat::looking({way.x, 0, way.z}));
    walker->setWorldPosition(place + way * std::min(1.0f, info->fAbility[+eABILITY::RUN_SPEED] * Time::step() / length));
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

/// There is no way to this place: the own character gives up, others are there already.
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

// ---- What it can do

int32_t EntityPlayer::nfightingPower() const
{
    return info ? static_cast<int32_t>(info->fAbility[+eABILITY::BATTLE_POWER]) : 0;
}

void EntityPlayer::SetPoints(int32_t hp, int32_t mp)
{
    curHp = info->nPoint[+ePOINT::HP] = hp;
    curMP = info->nPoint[+ePOINT::MP] = mp;
    SetnameTextValue(hp);
}

void EntityPlayer::UpdateAbility(const std::array<float, 110>& fAbility)
{
    info->fAbility = fAbility;
    _OffenceRange = fAbility[+eABILITY::OFFENCE_RANGE];
    if (_navmove) _navmove->SetSpeed(fAbility[+eABILITY::RUN_SPEED]);
    SetPoints(std::min(curHp, static_cast<int32_t>(fAbility[+eABILITY::HEALTH_POINT])),
              std::min(curMP, static_cast<int32_t>(fAbility[+eABILITY::MANA_POINT])));
}

void EntityPlayer::LevelUp()
{
    _AniTrigger->funcFireFx("fx/1_common/FX_Levelup.prefab", 5, _ride ? _ride->entityGO : nullptr);
    if (!isOtherPlayer()) AudioManager::instance()->Play("Sounds/Effects/levelup_01.wav");
    if (!_bIsDead)
        SetPoints(static_cast<int32_t>(info->fAbility[+eABILITY::HEALTH_POINT]),
                  static_cast<int32_t>(info->fAbility[+eABILITY::MANA_POINT]));
}

void EntityPlayer::CreatureHeal(const Held<_PACKET_BROADCAST_CREATURE_HEAL>& data)
{
    if (!_bIsDead) SetPoints(data->nPoint[+ePOINT::HP], data->nPoint[+ePOINT::MP]);
}

void EntityPlayer::PlayFx_HP() { _AniTrigger->funcFireFx("fx/1_common/Fx_Player_Hp01.prefab", 3, {}, true); }
void EntityPlayer::PlayFx_MP() { _AniTrigger->funcFireFx("fx/1_common/Fx_Player_Mp01.prefab", 3, {}, true); }

// ---- How it looks

void EntityPlayer::SetEquipItem(const std::array<_ITEM_DATA, 11>& items) { _PBC->_EquipItem = items; }

void EntityPlayer::UpdateEquipItem(const _CREATURE_PC& creaturePC)
{
    info->EquipItem = creaturePC.EquipItem;
    info->EquipCostume = creaturePC.EquipCostume;
}

void EntityPlayer::GenderChange() { _PBC->GenderChange(info); }

void EntityPlayer::SetVisible(bool visible)
{
    constexpr int32_t onlyNames = 6;
    bVisible = visible;
    if (entityText && entityText->entityInfo) entityText->entityInfo->object()->setActive(visible);
    const bool hasFigure = visible && !(isOtherPlayer() && GameData::userSetting.playerFilter == onlyNames);
    _PBC->_character->SetVisible(hasFigure);
    ShowShadow(hasFigure);
    for (const auto& companion : {_pet, _ride})
        if (companion) companion->SetVisible(hasFigure);
}

void EntityPlayer::SetSelectFx(bool bActive)
{
    if (_selectfx) _selectfx->setActive(bActive);
}

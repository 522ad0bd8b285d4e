/*
 * Chooses targets for the player's character, brings it into range and carries out attacks and
 * skills. UseMugong() puts a request into `curaction` if the character is free, or into
 * `ActionBuffer` during an attack, from where AttackEndCallBack() takes it. Once isAtTarget()
 * holds, TargetValidAct() leads through AttackCommond() to SendAttack(), which starts the
 * animation and reports to the server at the strike. `chosen_` is the enemy picked by the player;
 * it is kept apart from `curaction.target`, the entity that the character acts on.
 */
#include "core/LayerManager.h"
#include "core/StringMng.h"
#include "core/UserSetting.h"
#include "engine/Log.h"
#include "engine/Physics.h"
#include "engine/Time.h"
#include "hud/InterMainQuickSlot.h"
#include "hud/InterTarget.h"
#include "net/protocol/records/User.h"
#include "packets/PacketManager.h"
#include "player/GameData.h"
#include "tables/rows/SkillRows.h"
#include "tables/TableManager.h"
#include "ui/SkillSlot.h"
#include "ui/Windows.h"
#include "world/AnimationMgr.h"
#include "world/effects/AniEventTrigger.h"
#include "world/EntityMgr.h"
#include "world/EntityNpc.h"
#include "world/EntityPet.h"
#include "world/NavMove.h"
#include "world/overhead/BalloonMySelf.h"
#include "world/overhead/UIEntityText.h"
#include "world/PickFX.h"

#include <cmath>

// Combat of the player's character: targets, attacks, skills.

namespace
{
const _TABLE_SKILL* rowOf(int32_t skill) { return TableManager::instance()->mTableSkill.Find(skill); }

constexpr int32_t allies = 1, enemies = 2; // target types of skills

/// Whether the character may move aside for other players now. This is allowed at most once every three seconds, and only in
/// automatic fights against creatures that are not players.
bool mayMakeRoom(const EntityMyself& own, const Ref<Entity>& target)
{
    using enum EntityMyself::CurrentBehaviour;
    constexpr double between = 3;
    // Starts at -3, so that a first call at game time 0 already passes.
    static double last = -between;
    const auto behaviour = own._currentBehaviour();
    if (behaviour < AutoPlay || behaviour > WeeklyQuest || !target.as<EntityNpc>() || !target->IsAttackable() ||
        std::abs(Time::game() - last) < between)
        return false;
    // The three seconds begin with the permission, even if the caller then finds no place to move
    // to.
    last = Time::game();
    return true;
}
} // namespace

// ---- Approach

void EntityMyself::MoveToTarget(const Ref<Entity>& target, eActType type, Callback<void(const Vec3&)> func)
{
    // `func` is called even if no movement starts, with an empty position, so that the caller is
    // not left waiting.
    if (!target || _moveLock || _currentBehaviour() == CurrentBehaviour::DungeonReady) return func({});
    SelectTarget(target);
    QuestMoveDone = std::move(func);
    currentQuestPos = target->entityGO ? target->entityGO->worldPosition() : Vec3();
    // The callback of an earlier movement must not run when this one arrives.
    _arriveCallback = {};
    curaction.action = eAction::_Move;
    curaction.target = target;
    curaction.destination = currentQuestPos;
    curaction.level = 0;
    curaction.actType = type;
}

void EntityMyself::MoveToPosAndTarget(const Ref<Entity>& target)
{
    if (!target || CannotMove()) return;
    if (_currentBehaviour() != CurrentBehaviour::AutoPlay && EntityMgr::instance()->IsEnemy(target)) {
        Choose(target);
        SelectTarget(target);
    }
    const auto meet = [this, target] {
        MoveToTarget(target, eActType::_None, {this, [this, target](const Vec3&) {
                                                   if (target && entityText && entityText->balloonMySelf)
                                                       entityText->balloonMySelf->ArriveEntity(target);
                                               }});
    };
    const bool isFar =
        target->entityGO && !distanceCheck(target->entityGO->worldPosition(), _OffenceRange + target->_UnitRadius);
    // A distant boss is approached in two steps: first to a point at attack range, then `meet`
    // makes it the target on arrival. Other targets, and bosses in range, are taken at once.
    if (!isBoss(*target) || !isFar) return meet();
    EntityPlayer::MoveToPos(CalculateDestPos(*target));
    _arriveCallback = {this, meet};
}

/// Returns the position at attack range from `en`, in the direction of the character.
Vec3 EntityMyself::CalculateDestPos(const Entity& en) const
{
    const Vec3 there = en.entityGO->worldPosition();
    // With the character at x = 0, the target at x = 20, a range of 3 and a radius of 1, the place
    // is x = 16.
    Vec3 place = there - (there - entityGO->worldPosition()).normalized() * (_OffenceRange + en._UnitRadius);
    // The ray goes down from height 100 and finds ground between 100 and -900. If it finds none,
    // the returned place keeps the height of 100.
    place.y = 100;
    if (const auto ground = Physics::ray({place, {0, -1, 0}}, 1000, LayerManager::DefaultMask)) return ground->point;
    Log::error(StringMng::Format("EntityMyself::CalculateDestPos() => Not on the Navimesh ! dest = ({0}, {1}, {2})",
                                 place.x, place.y, place.z));
    return place;
}

void EntityMyself::SelectTarget(const Ref<Entity>& target)
{
    // Selecting anything else, or nothing, ends the player's own choice.
    if (target != chosen_) chosen_ = nullptr;
    ShowTarget(target);
    if (_pickFx) _pickFx->hideClickFX();
}

// Changes only the display. `curaction` and `chosen_` stay as they are, so that
// DeselectDistantEnemy() can use it to show the target of the running action again.
void EntityMyself::ShowTarget(const Ref<Entity>& target)
{
    if (const auto frame = window<InterTarget>(NGType::Target)) frame->SetEntity(target);
    EntityMgr::instance()->SetSelectFx(target);
}

Ref<Entity> EntityMyself::SelectedTarget() const
{
    const auto& target = curaction.target;
    return target && !EntityMgr::instance()->CreatureDeadList.contains(target->_ID) ? target : nullptr;
}

Ref<Entity> EntityMyself::Opponent() const
{
    const auto target = SelectedTarget();
    return target && target->IsAttackable() ? target : nullptr;
}

void EntityMyself::ChooseNextEnemy()
{
    const auto now = Opponent();
    const bool fights = static_cast<bool>(now);
    // Without a fight or a choice, the round through the enemies starts anew. Otherwise the enemy
    // being fought joins the list, once, before FindNextEnemy() gets it.
    if (!fights && !chosen_) chosenBefore_.clear();
    if (fights && std::ranges::find(chosenBefore_, now->_ID) == chosenBefore_.end()) chosenBefore_.push_back(now->_ID);
    const auto next = EntityMgr::instance()->FindNextEnemy(chosenBefore_);
    if (!next) return;
    Choose(next);
    // During a fight the plain attack, skill 0, goes over to the next enemy. Otherwise the enemy
    // is only selected.
    fights ? UseMugong(0, next->_ID) : SelectTarget(next);
}

void EntityMyself::Choose(const Ref<Entity>& enemy)
{
    chosen_ = enemy;
    // No limit yet: the next DeselectDistantEnemy() sets it from the distance at that time.
    chosenWithin_ = INFINITY;
}

/// Deselects the enemy that the player has chosen if this enemy is dead, or if the character and the enemy have moved too far
/// apart. The distance does not matter while the character attacks this enemy.
void EntityMyself::DeselectDistantEnemy()
{
    constexpr float near = 10, aside = 6;
    if (!chosen_ || !chosen_->entityGO || !entityGO) return;
    const Vec3 way = chosen_->entityGO->worldPosition() - entityGO->worldPosition();
    const float distance = std::hypot(way.x, way.z);
    // The limit follows the character's approach and never grows again, but stays at 10 or more.
    // An enemy chosen at distance 30 gets a limit of 36; at distance 12 it falls to 18, and moving
    // away to 19 then deselects the enemy.
    chosenWithin_ = std::max(near, std::min(chosenWithin_, distance + aside));
    if (!chosen_->_bIsDead && (distance <= chosenWithin_ || curaction.target == chosen_)) return;
    chosen_ = nullptr;
    ShowTarget(curaction.target);
}

Ref<Entity> EntityMyself::EnemyAtHand() const
{
    const auto entities = EntityMgr::instance();
    const bool isThere = chosen_ && chosen_->entityGO && !entities->DeadCheck(chosen_);
    return isThere ? chosen_ : entities->FindNearEnemyEntity(0, true);
}

bool EntityMyself::SkillWaits() const
{
    // A skill waits either in the buffer, or in `curaction` while the character is still walking
    // to a target that is not dead.
    return (ActionBuffer && ActionBuffer->skill != 0) ||
           (curaction.skill != 0 && curaction.action == eAction::_Move && SelectedTarget());
}

void EntityMyself::NpcDisposeNotify(int32_t id)
{
    if (curaction.target && curaction.target->_ID == id) curaction.target = nullptr;
}

// ---- In range

bool EntityMyself::isAtTarget()
{
    const auto& target = curaction.target;
    if (!target || !target->entityGO) return false;
    // The range is computed anew at each check, since it depends on the action. reaches() asks the
    // same for an action with nothing but a target, and leaves `curaction` unchanged.
    curaction.range = GetActionRange(curaction);
    return distanceCheck(target->entityGO->worldPosition(), curaction.range);
}

bool EntityMyself::reaches(const Ref<Entity>& target) const
{
    return target && target->entityGO &&
           distanceCheck(target->entityGO->worldPosition(), GetActionRange({.target = target}));
}

// Call it only after isAtTarget() has returned true, because the target and its object are used
// without a check. Acts at most once every 0.1 seconds.
void EntityMyself::TargetValidAct()
{
    if (deltaAttackTime > Time::game()) return;
    deltaAttackTime = Time::game() + 0.1;
    // A copy, as `curaction.target` may be cleared or replaced below while the target is still
    // needed.
    const Ref<Entity> target = curaction.target;
    const Vec3 place = target->entityGO->worldPosition();
    // mayMakeRoom() comes last in the condition because a positive answer uses up its three
    // seconds.
    const auto beside = !isLed_ && mayMakeRoom(*this, target) ? PlaceBeside(place, true) : std::nullopt;
    if (beside && !EntityMgr::instance()->IsNearTelegraph(*beside, info->fAbility[+eABILITY::RUN_SPEED], true)) {
        EntityPlayer::MoveToPos(*beside); // another player already attacks from here
        curaction.actType = eActType::_AutoMove;
        _arriveCallback = {this, [this, target] { MoveToTarget(target, eActType::_None); }};
        return;
    }
    // A target that is no NPC and was not searched for as an enemy gets the action even if it
    // cannot be attacked, as with a skill for allies.
    const bool helps = !target.as<EntityNpc>() && _targetSearch._targetType != enemies;
    if (helps || target->IsAttackable()) {
        if (EntityMgr::instance()->DeadCheck(target))
            curaction.target = nullptr;
        else
            AttackCommond();
    }
    MoveStop();
    // The callback is taken out before it runs. It can therefore set a new `QuestMoveDone` through
    // MoveToTarget() without losing it, and it runs only once.
    std::exchange(QuestMoveDone, {})(place); // may start another movement
}

/// Continues the fight: acts on the target if it is in range, otherwise follows it.
void EntityMyself::GoOnFighting()
{
    if (isAtTarget()) return TargetValidAct();
    if (curaction.action != eAction::_Stand || CannotMove()) return;
    curaction.action = eAction::_Move;
    curaction.level = 0;
}

void EntityMyself::NormalAttack_Proc()
{
    const auto target = curaction.target;
    if (!target && curaction.action == eAction::_Move) return; // finishes the movement that the player has requested
    // Players are no targets in zones of battle type 0. Clearing the target here makes `isDone`
    // true.
    if (target.as<EntityPlayer>() && GameData::Inst()->ZoneBattleType == 0) curaction.target = nullptr;
    const bool isDone = !curaction.target || target == this || target->_bIsDead ||
                        (curaction.action == eAction::_Stand && !target->IsAttackable());
    if (isDone) return GoBack();
    if (!processAttack()) GoOnFighting();
}

// ---- Attack

void EntityMyself::UseMugong(int32_t skillID, int32_t targetID)
{
    if (skillID == 0 ? _attackLock : _skillLock) return;
    // An ID of 0 or less means the current target, unless it is dead.
    Ref<Entity> target = targetID > 0 ? EntityMgr::instance()->FindID(targetID) : SelectedTarget();
    if (skillID != 0) {
        const _TABLE_SKILL* const skill = rowOf(skillID);
        // A skill that costs exactly the remaining mana is allowed here.
        if (!skill || skill->dwUseMp > curMP) return;
        target = TargetOfSkill(*skill, target);
        // Remembered for TargetValidAct(), which otherwise could not tell helping another player
        // from attacking one.
        if (target != this && target.as<EntityPlayer>()) _targetSearch._targetType = skill->dwTargetType;
    }
    if (!target) return;
    // A skill on the character itself needs no approach, so it goes into the buffer even if no
    // attack is running, and HelpItself() carries it out. The buffer has one place: a newer
    // request replaces the older one.
    if (target != this && !processAttack()) {
        MoveToTarget(target, eActType::_None);
        curaction.level = 0;
        // Also overwrites a skill left from an earlier request when the new one is a plain attack.
        curaction.skill = skillID;
    } else if (target->entityGO) {
        ActionBuffer = {.action = eAction::_Move,
                        .target = target,
                        .destination = target->entityGO->worldPosition(),
                        .skill = skillID};
    }
}

Ref<Entity> EntityMyself::TargetOfSkill(const _TABLE_SKILL& skill, const Ref<Entity>& chosen)
{
    const auto entities = EntityMgr::instance();
    if (skill.dwUseType == 1 && skill.dwTargetType == allies) return entities->FindNearAllyEntity();
    const bool isOpponent = chosen && chosen->IsAttackable();
    if (skill.dwUseType == 1 && skill.dwTargetType == enemies) return isOpponent ? chosen : EnemyAtHand();
    return isOpponent ? chosen : Ref<Entity>(this); // heals itself, and continues the fight
}

void EntityMyself::AttackCommond()
{
    RideOn(nullptr);
    const _TABLE_SKILL* const skill = rowOf(curaction.skill);
    // The requested skill comes before the automatic choice, and the pet is not called for it. If
    // skills are locked, the attack for the current behaviour follows instead.
    if (skill && !_skillLock) return SendAttack(curaction.target, skill->dwMotion_index, skill->dwID);
    switch (_currentBehaviour()) {
        using enum CurrentBehaviour;
    case AutoPlay:
    case MainQuest:
    case SubQuest:
    case WeeklyQuest:
    case NormalAttack: funcAutoAttack(); break;
    default: SendAttack(curaction.target, GetAttackActionID(), 0);
    }
    if (_pet) _pet->AttackReq();
}

void EntityMyself::funcAutoAttack()
{
    if (const _TABLE_SKILL* const skill = ReadyAutoSkill())
        SendAttack(curaction.target, skill->dwMotion_index, skill->dwID);
    else
        SendAttack(curaction.target, GetAttackActionID(), 0);
}

/// Starts the attack at once (client-side prediction). The server is told when the animation reports its number of hits.
void EntityMyself::SendAttack(const Ref<Entity>& target, int32_t motion, int32_t skillID)
{
    const auto entities = EntityMgr::instance();
    if ((skillID == 0 ? _attackLock : _skillLock) || !target || (skillID == 0 && target == this)) return;
    if (_moveType == MoveInputType::_Joystick || entities->CheckDeadList(target->_ID) || entities->CheckDeadList(_ID))
        return;
    if (target->entityGO) LookAt(target->entityGO->worldPosition()); // skills hit what is in front of the character
    // The victims are fixed when the attack starts. The callback sends this list at the strike,
    // even if the creatures have moved since.
    const auto victims = entities->SkillTargetArr(skillID, target->_ID);
    // The skill is used up; otherwise the next round of the fight would request it again.
    if (skillID != 0) curaction.skill = 0;

    SetAttackState(motion, skillID, target);
    _AniTrigger->_isMyAttack = true;
    // Captures the target's ID instead of the entity, which may be gone by the strike. The
    // cooldown starts here too, and the animation and the server get the same serial number.
    const auto onStrike = [=, this, id = target->_ID](int32_t hits, float seconds) {
        StartCoolTime(skillID);
        _AniTrigger->_attackKey = ++attackSerialID;
        packets().Send_ReqPlayerAttack(id, motion, skillID, victims, attackSerialID, hits, 0);
        processAttackLength(seconds);
    };
    _AniTrigger->AttackEndCallBack(target->_ID, {this, onStrike});
    // Only an attack from the Normal behaviour switches to NormalAttack. Automatic play and quests
    // keep their own behaviour.
    if (_currentBehaviour() == CurrentBehaviour::Normal && target != this) {
        _preBehaviour = CurrentBehaviour::Normal;
        SetCurrentBehaviour(CurrentBehaviour::NormalAttack);
    }
    SetBattleMode(true);
}

void EntityMyself::StartCoolTime(int32_t skillID) const
{
    for (const auto& slot : window<InterMainQuickSlot>(NGType::MainQuickSlot)->skillItem)
        if (skillID != 0 && slot && slot->nSkillID == skillID) slot->SetCoolTime();
}

/// Starts the buffered action once no attack is running. Drops the action if its target is dead.
void EntityMyself::AttackEndCallBack()
{
    if (!ActionBuffer || processAttack()) return;
    // The buffer is emptied first, so that the action started below can fill it again.
    const Doing next = *std::exchange(ActionBuffer, {});
    if (next.target == this) return HelpItself(next.skill);
    if (next.target && !next.target->_bIsDead) Begin(next);
}

/// Uses a skill on the character itself, then resumes the current movement or fight.
void EntityMyself::HelpItself(int32_t skillID)
{
    const _TABLE_SKILL* const skill = rowOf(skillID);
    if (!skill || _moveType == MoveInputType::_Joystick || _currentBehaviour() == CurrentBehaviour::DungeonReady)
        return;
    // RideOn() may change the action and its callback, so both are saved before it and put back
    // afterwards.
    const Doing now = curaction;
    const Action arrived = _arriveCallback;
    RideOn(nullptr); // ends a movement that the player has chosen
    curaction = now;
    _navmove->Stop();
    _animationMgr->SetMove(false, _ride);
    curaction.level = 0; // requests the path again
    SendAttack(this, skill->dwMotion_index, skillID);
    if (now.action == eAction::_Move) _arriveCallback = arrived;
}

// ---- Attacks by others

void EntityMyself::SetHurt(const Vec3& pos, int32_t attackID)
{
    // Recorded for each blow, even without a counter-attack, because WaitsForWords() depends on
    // it.
    lastBlow_ = {.at = Time::game(), .from = attackID};
    // A character that already has something to do keeps its target and does not turn to the
    // attacker.
    if (curaction.target && (curaction.action == eAction::_Move || curaction.target->IsAttackable())) {
        if (!CannotMove() && (isAtTarget() || !StaysOutOfTelegraph()))
            curaction.action = eAction::_Move; // follows the target
        return;
    }
    const auto attacker = EntityMgr::instance()->FindID(attackID);
    if (!attacker || !attacker->IsAttackable() || autoMoving) return; // no counter-attack during auto-travel
    assailant = attackID;
    // With `evadeMonster` set, any action other than standing prevents the counter-attack; without
    // it, only a running attack does.
    const bool isBusy = GameData::userSetting.evadeMonster ? curaction.action != eAction::_Stand : processAttack();
    if (isBusy || isPaused_ || isUserInputMove() || (StaysOutOfTelegraph() && !reaches(attacker))) return;
    _animationMgr->SetHurt();
    UseMugong(0, attackID);
}

void EntityMyself::AutoHealing()
{
    if (_bIsDead || info->nPoint[+ePOINT::HP] <= 0) return;
    const auto drink = [this](int32_t slot, int32_t left, eABILITY most, int32_t percent, float& delay) {
        delay -= Time::step();
        // With a maximum of 1000 and a setting of 50 percent, the limit is 500: 499 leads to a
        // potion, 500 does not. Each slot has its own delay of one second after a potion.
        if (delay >= 0 || left >= static_cast<int32_t>(info->fAbility[+most] * static_cast<float>(percent) * 0.01f))
            return;
        delay = 1;
        window<InterMainQuickSlot>(NGType::MainQuickSlot)->OnPotion(slot, true);
    };
    drink(0, curHp, eABILITY::HEALTH_POINT, GameData::userSetting.autoPotionHPValue, _HPDelay);
    drink(1, curMP, eABILITY::MANA_POINT, GameData::userSetting.autoPotionMPValue, _MPDelay);
}

// ---- Battle mode

bool EntityMyself::bIsBattle() const
{
    constexpr float near = 2;
    // The buffered action comes next, so it counts before the current one. Walking counts as
    // battle only within 2 of the target.
    const Doing& next = ActionBuffer ? *ActionBuffer : curaction;
    const bool isClose = next.action == eAction::_Move && next.target && next.target->entityGO &&
                         distanceCheck(next.target->entityGO->worldPosition(), near);
    return processAttack() || isClose;
}

bool EntityMyself::_BattleMode()
{
    constexpr double seconds = 10;
    // Asking for the mode can also end it, 10 seconds after the last SetBattleMode(true).
    if (_bIsBattleMode && Time::game() - _fLastAttackTime > seconds) SetBattleMode(false);
    return _bIsBattleMode;
}

void EntityMyself::SetBattleMode(bool on)
{
    if (on) _fLastAttackTime = Time::game();
    // Each attack renews the time, but the skill slots are told only when the mode really changes.
    if (std::exchange(_bIsBattleMode, on) != on)
        window<InterMainQuickSlot>(NGType::MainQuickSlot)->SetActiveSkillSlot(on);
}

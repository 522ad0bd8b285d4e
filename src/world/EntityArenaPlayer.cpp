/*
 * Drives an arena fighter on the client, with movement by the player and attacks chosen
 * automatically. Tick() counts down cooldowns and, when the fighter stands idle in battle, lets
 * Decide() pick a skill or a plain attack; Strike() then walks into range and SetAttackState()
 * begins the attack. Once the trigger calls back, Send_ReqPlayerAttack() hands out a key and has
 * the attack computed a moment later. HasStruck() closes the loop: it takes over the remaining MP
 * and starts the cooldown, which the next decision reads.
 */
#include "world/EntityArenaPlayer.h"

#include "combat/DirectEffects.h"
#include "core/StringMng.h"
#include "engine/Random.h"
#include "engine/Time.h"
#include "engine/Timed.h"
#include "net/protocol/packets/World.h"
#include "player/GameData.h"
#include "tables/rows/SkillRows.h"
#include "tables/TableManager.h"
#include "world/ArenaMatch.h"
#include "world/CameraManager.h"
#include "world/effects/AniEventTrigger.h"
#include "world/EntityMgr.h"
#include "world/EntityPet.h"
#include "world/GameMain.h"
#include "world/PickFX.h"

namespace
{
Ref<PickFX> mark() { return ownCharacter() ? ownCharacter()->_pickFx : nullptr; }
const _TABLE_SKILL* rowOf(int32_t skill) { return TableManager::instance()->mTableSkill.Find(skill); }
} // namespace

Ref<EntityArenaPlayer> EntityArenaPlayer::Own()
{
    return EntityMgr::instance()->FindID(ArenaMatch::MYID).as<EntityArenaPlayer>();
}

Ref<EntityArenaPlayer> EntityArenaPlayer::Opponent() const
{
    const int32_t other = _ID == ArenaMatch::MYID ? ArenaMatch::TARGETID : ArenaMatch::MYID;
    return EntityMgr::instance()->FindID(other).as<EntityArenaPlayer>();
}

// ---- Automatic combat

void EntityArenaPlayer::SetSkill(const std::vector<ArenaPlayer::skill>& skills)
{
    for (const auto& skill : skills)
        if (skill.skillid != 0) listSkill.push_back({.id = skill.skillid, .autolock = skill.autolock});
    std::ranges::shuffle(listSkill, Random::engine());
}

void EntityArenaPlayer::Tick()
{
    EntityPlayer::Tick();
    for (PlayerSkill& skill : listSkill) skill.remaintime = std::max(skill.remaintime - Time::step(), 0.0f);
    if (!ArenaMatch::isInBattle || _bIsDead) return;
    RunHealEffects();
    if (processAttack() || normalAttackTime > Time::game()) return;
    normalAttackTime = Time::game() + 0.1;
    if (curaction.action == eAction::_Stand) Decide();
}

void EntityArenaPlayer::Decide()
{
    // A selection is good for one attempt: it is cleared before the check, so a skill that is
    // cooling down or too costly is dropped rather than retried. No selection is 0, which matches
    // nothing because SetSkill() leaves out id 0.
    const auto chosen = std::ranges::find(listSkill, selectedSkill, &PlayerSkill::id);
    if (chosen != listSkill.end()) {
        selectedSkill = 0;
        if (EnablePlayerSkill(*chosen, false)) return;
    }
    for (const PlayerSkill& skill : listSkill)
        if (EnablePlayerSkill(skill, true)) return;
    Strike(GetAttackActionID(), 0);
}

bool EntityArenaPlayer::EnablePlayerSkill(const PlayerSkill& skill, bool checkLock)
{
    const _TABLE_SKILL* const row = rowOf(skill.id);
    // With checkLock, a locked or currently unneeded skill is passed over. A skill selected by the
    // player skips this test, but still needs a row, no cooldown and enough MP: with 30 MP, a
    // skill costing 40 is refused either way.
    const bool isLeftToPlayer =
        skill.autolock || (row && !IsNeeded(*row, GetPower(ePOINT::HP), GetPower(ePOINT::MP), info->fAbility));
    if (!row || skill.remaintime > 0 || (checkLock && isLeftToPlayer) || curMP < row->dwUseMp) return false;
    Strike(row->dwMotion_index, row->dwID);
    return true;
}

/// Moves until the opponent is in range, then attacks.
void EntityArenaPlayer::Strike(int32_t motion, int32_t skill)
{
    const auto target = Opponent();
    if (target) AttackMove(target, skill, {this, [=, this] { SetAttackState(motion, skill, target); }});
}

void EntityArenaPlayer::SetAttackState(int32_t ani, int32_t mugong, const Ref<Entity>& target)
{
    // Checked again here, as the walk begun by Strike() takes time: the target may have died or
    // the battle ended before arrival.
    if (!target || target->_bIsDead || _bIsDead || !ArenaMatch::isInBattle) return;
    EntityPlayer::SetAttackState(ani, mugong, target);
    _AniTrigger->_isMyAttack = _ID == ArenaMatch::MYID;
    const auto begun = [=, this](int32_t hits, float seconds) {
        _AniTrigger->_attackKey = Send_ReqPlayerAttack(ani, mugong, hits, 0);
        processAttackLength(seconds);
    };
    _AniTrigger->AttackEndCallBack(target->_ID, {this, begun});
    if (_pet) _pet->AttackReq();
}

int32_t EntityArenaPlayer::Send_ReqPlayerAttack(int32_t motion, int32_t skillID, int32_t hitCount, int32_t type)
{
    const int32_t key = ++attackSerialID;
    // The key is returned before Attack() runs. Send_ReqPlayerHit() waits equally long, so a hit
    // sent after its attack also falls due after it.
    if (ArenaMatch::isInBattle) CallAfter(0.1f, {this, [=, this] { Attack(key, skillID, motion, type, hitCount); }});
    return key;
}

void EntityArenaPlayer::Send_ReqPlayerHit(int32_t attackKey, int32_t type)
{
    if (ArenaMatch::isInBattle) CallAfter(0.1f, {this, [=, this] { Hit(type, attackKey); }});
}

void EntityArenaPlayer::HasStruck(const _PACKET_BROADCAST_CREATURE_ATTACK& attack)
{
    curMP = attack.nMP;
    if (attack.nType == 0 && ArenaMatch::isInBattle) UseSkill(attack.nSkillID);
}

void EntityArenaPlayer::UseSkill(int32_t skillid)
{
    const bool isOwn = _ID == ArenaMatch::MYID;
    if (isOwn && ownCharacter()) ownCharacter()->SetBattleMode(true); // keeps the skill buttons visible
    const _TABLE_SKILL* const row = rowOf(skillid);
    if (!row) return;
    const auto seconds = static_cast<float>(row->dwCoolTime);
    for (PlayerSkill& skill : listSkill)
        if (skill.id == skillid) skill.remaintime = seconds;
    if (isOwn) GameData::Inst()->AddCoolTime(StringMng::Format("Skill_{0}", skillid), seconds, row->dwCoolTime);
}

// ---- Movement by the player

void EntityArenaPlayer::JoystickMove(const Vec2& value)
{
    constexpr float ahead = 3;
    if (!entityGO) return;
    const float yaw = GameData::Inst()->gamemain->cameramanager->object()->rotation().toEuler().y;
    // Normalizing makes the distance independent of the tilt: at yaw 0, a value of (0, 0.5) gives
    // a goal 3 units along z, just as (0, 1) does. Only yaw is used, so a camera looking down does
    // not bend the way into the ground.
    const Vec3 way = Quat::euler({0, yaw, 0}) * Vec3(value.x, 0, value.y).normalized() * ahead;
    MoveToPos(entityGO->worldPosition() + way, false);
}

bool EntityArenaPlayer::MoveToPos(const Vec3& position, bool pick)
{
    constexpr float there = 0.1f;
    if (!ArenaMatch::isInBattle || _bIsDead || !entityGO || distanceCheck(position, there)) return false;
    Begin({.action = eAction::_Move, .destination = position, .range = there});
    if (const auto fx = mark()) pick ? fx->DrawClickFX(position) : fx->hideClickFX();
    return true;
}

void EntityArenaPlayer::MoveStop()
{
    EntityPlayer::MoveStop();
    if (_ID != ArenaMatch::MYID) return;
    if (const auto fx = mark()) fx->hideClickFX();
}

void EntityArenaPlayer::Stop()
{
    MoveStop();
    // Besides stopping, clears the arrival callback, so that nothing set to run on arrival starts
    // after a full stop such as the one in Entity::Dead().
    _arriveCallback = {};
}

/*
 * Plays the attacks of players and records who attacked whom. Reported attacks wait in
 * _attackStateList until UpdateAttackState takes one; AttackMove approaches the target, and the
 * arrival callback starts the animation through SetAttackState. AttackPlayer notes victims in
 * attackPlayerInfo, which UpdateAttackPlayer counts down and IsAttackableInField consults.
 * struckUs holds the same deadlines for attacks on the player's character outside the entities, so
 * that RecallAttacks can restore them.
 */
#include "engine/Localization.h"
#include "engine/Random.h"
#include "engine/Time.h"
#include "player/CharacterScope.h"
#include "player/GameData.h"
#include "player/User.h"
#include "tables/rows/CreatureRows.h"
#include "tables/rows/SkillRows.h"
#include "tables/TableManager.h"
#include "ui/InterMessage.h"
#include "world/AnimationMgr.h"
#include "world/ArenaMatch.h"
#include "world/effects/AniEventTrigger.h"
#include "world/EntityMgr.h"
#include "world/overhead/UIEntityInfo.h"
#include "world/overhead/UIEntityText.h"
#include "world/OwnParty.h"
#include "world/PlayerBuildChar.h"

// Combat of players, and PvP rules: which players the player's character may attack.

namespace
{
/// Deadlines for striking back at players who have attacked the player's character: game times, by the attacker's player id.
/// Entries stay when the attacker leaves the zone or disconnects.
std::map<uint32_t, double> struckUs;

ON_CHARACTER_LEFT { struckUs.clear(); }
} // namespace

float EntityPlayer::GetActionRange(const Doing& action) const
{
    if (!action.target || action.target->IsAttackable()) return Reach(action);
    // The target may not be attacked, so the distance is that for talking, or 1 for a non-NPC
    // approached on foot.
    return _ride || action.target->_type == eCREATURETYPE::NPC ? TalkRange() : 1;
}

float EntityPlayer::Reach(const Doing& action) const
{
    if (!action.target) return _OffenceRange;
    const _TABLE_SKILL* skill = TableManager::instance()->mTableSkill.Find(action.skill);
    // An id without a skill row uses the ordinary attack range.
    if (!skill) return _OffenceRange + action.target->_UnitRadius;
    // A skill with distance 8 reaches a target of radius 2 from 10 away. Distance 0 means that no
    // approach is needed within 1000.
    return skill->dwDistance ? static_cast<float>(skill->dwDistance) + action.target->_UnitRadius : 1000;
}

// ---- Attacks reported by the server

void EntityPlayer::PlayerAttackState(int32_t ani, int32_t mugong, int32_t targetID)
{
    _attackStateList.push_back({ani, mugong, targetID});
}

void EntityPlayer::UpdateAttackState()
{
    if (_bIsDead) {
        _attackStateList.clear();
        moveAfterAttacks_.reset();
    }
    // A running attack must end before the next one or a postponed move begins.
    if (processAttack()) return;
    if (_attackStateList.empty()) {
        const bool isFree = !_arriveCallback; // not on the way to an attack
        if (moveAfterAttacks_ && isFree) MoveTo(_MOVE(*moveAfterAttacks_));
        return;
    }
    const attackState next = _attackStateList.front();
    // Removed before the target is looked up, so an attack on an entity that is gone is dropped
    // and does not block the queue.
    _attackStateList.pop_front();
    const auto target = EntityMgr::instance()->FindID(next._targetID);
    if (!target) return;
    AttackMove(target, next._mugong, {this, [=, this] {
                                          // The target can disappear during the approach, hence
                                          // the second test.
                                          if (target) SetAttackState(next._ani, next._mugong, target);
                                      }});
}

/// Moves towards an entity to attack it. Does not check whether the entity may be attacked.
void EntityPlayer::AttackMove(const Ref<Entity>& en, int32_t skill, Action func)
{
    if (!en->entityGO) return;
    Doing attack{.action = eAction::_Move, .target = en, .destination = en->entityGO->worldPosition(), .skill = skill};
    attack.range = Reach(attack);
    Begin(attack);
    _arriveCallback = std::move(func);
}

void EntityPlayer::SetAttackState(int32_t ani, int32_t mugong, const Ref<Entity>& target)
{
    processAttackLength(); // until the animation reports its length
    // Abilities count in ten-thousandths: 20'000 doubles the speed. Zero or less falls back to
    // normal speed below, so the animation cannot stand still or run backwards.
    const float rate = info->fAbility[+(mugong > 0 ? eABILITY::SKILL_SPEED : eABILITY::OFFENCE_SPEED)] / 10'000;
    const float speed = rate > 0 ? rate : 1;
    _AniTrigger->_attackSpeed = speed;
    if (target && target->entityGO) LookAt(target->entityGO->worldPosition());
    // An empty callback tells UpdateAttackState that no approach is under way, so a postponed move
    // may follow the attack.
    _arriveCallback = {};
    _animationMgr->SetAttack(ani, mugong, speed);
    _AniTrigger->AttackEndCallBack(target ? target->_ID : 0,
                                   {this, [this](int32_t, float seconds) { processAttackLength(seconds); }});
}

int32_t EntityPlayer::GetAttackActionID()
{
    constexpr int32_t hand = 112, kick = 113, attack1 = 126, attack2 = 127;
    // Armed attacks alternate between 126 and 127, starting with 126 after any other action.
    // Unarmed ones are hand strikes with an occasional kick, but not while _LastAction is still 0.
    if (_PBC->_equipWeapon)
        _LastAction = _LastAction == attack1 ? attack2 : attack1;
    else
        _LastAction = _LastAction != 0 && Random::range(0, 3) == 0 ? kick : hand;
    return _LastAction;
}

/// Plays the hurt animation if the character is standing still and not attacking.
void EntityPlayer::SetHurt(const Vec3& pos, int32_t attackID)
{
    if (curaction.action == eAction::_Stand && !processAttack()) _animationMgr->SetHurt();
}

// ---- Players attacked by this one

void EntityPlayer::AttackPlayer(int32_t skill, int32_t target)
{
    constexpr int32_t open = 1, enemies = 2;
    constexpr float seconds = 50;
    const auto victim = EntityMgr::instance()->FindID(target).as<EntityPlayer>();
    if (GameData::Inst()->ZoneBattleType != open || !victim || !victim->info) return;
    const _TABLE_SKILL* row = TableManager::instance()->mTableSkill.Find(skill);
    // An id without a row still counts as an attack; a skill aimed at anything but enemies does
    // not.
    if (row && row->dwTargetType != enemies) return;
    // True only for a new entry. Further hits renew the 50 seconds without repeating the
    // visibility check and the message below.
    const bool begins = attackPlayerInfo.insert_or_assign(victim->info->dwPlayerID, seconds).second;
    const bool isOurs = victim == EntityMgr::instance()->_MyChar;
    // An absolute time, unlike the remaining seconds in attackPlayerInfo: a hit at 100 is stored
    // as 150 and needs no countdown.
    if (isOurs) struckUs[info->dwPlayerID] = Time::game() + seconds;
    if (begins && isOurs) EntityMgr::instance()->CheckVisible(this); // shows it, so that the player can strike back
    CheckPvpMark();
    const bool isAtPeace = user().nPoint[+ePOINT::PVPMODE] == +ePVPMODE::PVPMODE_PEACE;
    if (begins && isAtPeace && isOurs) InterMessage::Set(Localization::text("AttackMode.AtPeace"));
}

void EntityPlayer::RecallAttacks()
{
    const auto until = struckUs.find(info->dwPlayerID);
    if (until == struckUs.end() || until->second <= Time::game()) return;
    // Converts the deadline back to remaining seconds: 150 recalled at 120 gives 30.
    attackPlayerInfo[user().dwPlayerID] = static_cast<float>(until->second - Time::game());
}

void EntityPlayer::UpdateAttackPlayer()
{
    if (_bIsDead) struckUs.erase(info->dwPlayerID); // death ends the right to strike back
    for (auto& [player, seconds] : attackPlayerInfo) seconds -= Time::step();
    // At most one expired entry goes per call. A second one that runs out in the same frame is
    // removed by the next call.
    const auto over = std::ranges::find_if(attackPlayerInfo, [](const auto& it) { return it.second <= 0; });
    if (over == attackPlayerInfo.end()) return;
    attackPlayerInfo.erase(over);
    CheckPvpMark();
}

void EntityPlayer::RemoveAttackPlayer()
{
    attackPlayerInfo.clear();
    CheckPvpMark();
}

void EntityPlayer::CheckPvpMark()
{
    if (entityText && entityText->entityInfo) entityText->entityInfo->UpdatePvp(!attackPlayerInfo.empty());
}

// ---- PvP rules

bool EntityPlayer::IsAttackable() const
{
    enum { field = 1, arena, factions, sides }; // battle types of zones
    const auto entities = EntityMgr::instance();
    const auto own = entities->_MyChar;
    // Without both records there is nothing to compare, and the player's character is not its own
    // target.
    if (!own || own.get() == this || !own->info || !info) return false;
    switch (GameData::Inst()->ZoneBattleType) {
    case field: return IsAttackableInField(*own->info);
    case arena:
        // Team mates are spared only in team battles; in other arena types the party does not
        // matter.
        return ArenaMatch::isInBattle &&
               !(ArenaMatch::arenaType == ArenaMatch::ARENATYPE::TEAM && ArenaMatch::IsMyArenaParty(info->dwPlayerID));
    case factions: return !entities->IsMyFaction(*this);
    case sides: return info->nClassify != own->info->nClassify;
    default: return false;
    }
}

/// Whether the player may attack this character in a zone where PvP depends on the attack mode.
bool EntityPlayer::IsAttackableInField(const _CREATURE_PC& own) const
{
    constexpr int32_t lowestLevel = 40, farthestLevel = 20;
    const uint32_t id = info->dwPlayerID;
    const auto& user = *GameData::Inst()->_UserData;
    const auto mode = static_cast<ePVPMODE>(user.nPoint[+ePOINT::PVPMODE]);
    // Both must have reached level 40: levels 39 and 60 rule out an attack in either direction.
    if (std::min(own.nLevel, info->nLevel) < lowestLevel || mode == ePVPMODE::PVPMODE_PEACE) return false;
    if (OwnParty::IsMyParty(id)) return false;

    const auto entities = EntityMgr::instance();
    const bool isButcher = info->nPoint[+ePOINT::BUTCHERPOINT] >= entities->ButcherPoint;
    // Stands before the level limit, so striking back works at any level difference. Peace mode,
    // the lowest level and the party still take precedence. The two modes below skip the limit in
    // the same way.
    if (attackPlayerInfo.contains(own.dwPlayerID)) return true; // this player attacked first
    if (mode == ePVPMODE::PVPMODE_KILLING && entities->IsInMunpaEnemyList(id)) return true;
    if (mode == ePVPMODE::PVPMODE_JUSTICE && isButcher) return true;
    // Levels 60 and 40 may fight, 61 and 40 may not.
    if (std::abs(own.nLevel - info->nLevel) > farthestLevel) return false;
    if (mode == ePVPMODE::PVPMODE_BUTCHER) return true;
    // Id 0 means no guild, so two players without one do not count as members of the same guild.
    const bool isOfGuild = info->dwMunpaID != 0 && info->dwMunpaID == user.MunpaData.dwMunpaID;
    return mode == ePVPMODE::PVPMODE_HOSTILE && !isOfGuild && !entities->IsInFriendList(id);
}

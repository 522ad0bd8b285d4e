/*
 * Applies the server's notifications about movement, hits, casts and deaths to the entities of the
 * zone. A death runs from Died() through CheckDeadList() and Dead() to the task Dying(), which
 * waits for the animation and then removes the creature, or offers the player a respawn. Two
 * collections carry the state: CreatureDeadList has the ids reported dead, and _DeadList has the
 * entities whose death is being handled. Taking an entity out of _DeadList is the signal that ends
 * its waiting task.
 */
#include "combat/AttackJudge.h"
#include "combat/SkillArea.h"
#include "engine/Time.h"
#include "features/arena/InterArenaTeamUI.h"
#include "features/quests/InterStageClear.h"
#include "features/quests/Victory.h"
#include "hud/InterRevive.h"
#include "net/protocol/packets/Player.h"
#include "net/protocol/packets/World.h"
#include "packets/Covered.h"
#include "packets/PacketManager.h"
#include "player/CharacterScope.h"
#include "player/Creatures.h"
#include "player/GameData.h"
#include "player/User.h"
#include "tables/rows/CreatureRows.h"
#include "tables/rows/KindOfZone.h"
#include "tables/rows/SkillRows.h"
#include "tables/TableManager.h"
#include "ui/MessageBox.h"
#include "ui/NGUIManager.h"
#include "ui/Windows.h"
#include "world/AnimationMgr.h"
#include "world/ArenaMatch.h"
#include "world/effects/AniEventTrigger.h"
#include "world/EntityArenaPlayer.h"
#include "world/EntityMgr.h"
#include "world/EntityNpc.h"

// Notifications about combat, death and movement.

namespace
{
constexpr double late = 1; // seconds: largest delay of a hit

/// Ends the telegraph of an attacker. Returns the skill of the telegraph, or null.
const _TABLE_SKILL* landedOnRedGround(const Ref<Entity>& attacker)
{
    const auto npc = attacker.as<EntityNpc>();
    if (!npc) return nullptr;
    // The skill must be read before the telegraph is reset. A telegraph that no longer counts as
    // casting is also reset, but gives null.
    const _TABLE_SKILL* const spell = npc->IsCasting() ? npc->telegraph->skill : nullptr;
    npc->telegraph.reset();
    return spell;
}

/// Whether the respawn dialog is already in use, or a result window (StageClear or StageClearGuild) is visible. If so, Dying()
/// does not open the dialog.
bool showsEnding()
{
    const auto windows = NGUIManager::instance();
    const auto wayOut = windows->GetUI<InterRevive>(NGType::Revive, false);
    return (wayOut && wayOut->IsAsking()) || windows->IsLoadedActive(NGType::StageClear) ||
           windows->IsLoadedActive(NGType::StageClearGuild);
}
} // namespace

void EntityMgr::UpdateCreatureMove(int32_t sequenceID, const _MOVE& move, const std::array<int32_t, 50>& point)
{
    if (const auto entity = FindID(sequenceID)) return entity->MoveTo(move);
    // Updates the record of a creature that is still loading.
    const auto take = [&](const auto& record) {
        // The lists also have records of other creatures, and a record can be null, so each one is
        // compared by its id.
        if (record && record->nSequenceID == sequenceID) record->Move = move;
    };
    for (const auto& player : _revPC) take(player.data);
    for (const auto& npc : _revNPC) take(npc);
    const auto entity = FindComing(sequenceID);
    if (!entity) return;
    take(entity->info);
    if (const auto npc = entity.as<EntityNpc>()) take(npc->status);
}

void EntityMgr::pckResponseHit(const Held<_PACKET_BROADCAST_HIT>& packet)
{
    const auto attacker = FindID(packet->nAttackerID);
    if (attacker) attacker->AttakerHPUpdate(packet->nPoint);
    // The hit ends the telegraph, even if no victim is found below.
    const _TABLE_SKILL* const spell = landedOnRedGround(attacker);
    if (spell) attacker.as<EntityNpc>()->LeaveTrace(*spell);
    std::vector<Ref<Entity>> hurt;
    for (const _TARGET& victim : packet->Victim) {
        const auto entity = victim.nTargetID > 0 ? FindID(victim.nTargetID) : nullptr;
        if (!entity) continue;
        if (victim.eDamage != eDAMAGE::HEAL_HP && victim.eDamage != eDAMAGE::HEAL_HP_DOT) hurt.push_back(entity);
        // Passes the health missing before this hit, and the damage limited to the health that was
        // left. With a maximum of 1000, 300 left and a hit of 500, these are 700 and 300. It must
        // stay ahead of PlayDamage(), which handles the same hit.
        if (entity == _MyChar && victim.nDamage > 0 && victim.eDamage == eDAMAGE::DAMAGE_HP)
            InterRevive::Wounded(_MyChar->info->fAbility[+eABILITY::HEALTH_POINT] - static_cast<float>(entity->curHp),
                                 std::min(victim.nDamage, entity->curHp), victim.nPoint[+ePOINT::HP], spell != nullptr);
        Guard("a hit", [&] { entity->PlayDamage(packet->nAttackerID, victim); });
    }
    if (attacker && attacker->_AniTrigger) attacker->_AniTrigger->PlayTargetFx(hurt);
}

void EntityMgr::CreatureCasting(const Held<_PACKET_BROADCAST_CREATURE_CASTING>& data)
{
    const auto caster = FindID(data->nAttackID).as<EntityNpc>();
    const auto* const skill = TableManager::instance()->mTableSkill.Find(data->nSkillID);
    if (!caster || !skill) return;
    if (const auto target = FindID(data->nTargetID); target && target->entityGO)
        caster->LookAt(target->entityGO->worldPosition());
    // The telegraph outlasts the channeling by the time of the blow plus the largest delay, so a
    // late hit still finds its skill. At game time 100, with 3 s of channeling, it ends at 104
    // plus secondsOfBlow. The hit itself ends it earlier.
    if (skill->dwRangeType != 0)
        caster->telegraph = {skill, Time::game() + skill->dwChannelingDuration + secondsOfBlow + late};
    const auto effect = caster->_castingInfo.find(skill->nChannelingType);
    if (effect == caster->_castingInfo.end()) return;
    if (caster->_AniTrigger) caster->_AniTrigger->CastingFx(*effect->second);
}

bool EntityMgr::IsNearTelegraph(const Vec3& place, float speed, bool isInside) const
{
    constexpr float line = 0.3f; // metres: width of the edge, which counts as outside
    return std::ranges::any_of(EntityList, [&](const Held<Entity>& entity) {
        const auto* const npc = dynamic_cast<const EntityNpc*>(entity.get());
        if (!npc || !npc->IsCasting() || !npc->entityGO || !npc->IsAttackable()) return false;
        const Vec3 way = place - npc->entityGO->worldPosition(), front = npc->entityGO->worldRotation() * Vec3(0, 0, 1);
        // The height difference is dropped, so the area is tested on the ground plane only.
        const float depth = DepthInArea(*npc->telegraph->skill, front, {way.x, 0, way.z});
        const auto left = static_cast<float>(npc->telegraph->ends - Time::game());
        // A negative depth is a distance outside the area, compared with the way that can be
        // covered before the telegraph ends. At speed 5 with 2 s left, a depth of -8 counts as
        // near and -12 does not. Without `isInside`, a depth of 0.2 still counts, but 0.5 is too
        // far inside.
        return depth > -speed * left && (isInside || depth < line);
    });
}

// ---- Death

void EntityMgr::revPckCreatureDie(const Held<_PACKET_BROADCAST_CREATURE_DIE>& data)
{
    if (_MyChar && _MyChar->_ID == data->nDeadID) _MyChar->killmeMunpaName = data->szMunpaName;
    Died(data->nDeadID, data->nAttackID, data->szNickName);
}

void EntityMgr::revPckCreatureDie(const Held<_PACKET_BROADCAST_CREATURE_DIE_FACTION>& data)
{
    Died(data->nVictimID, data->nAttackID, data->szAttackName);
}

void EntityMgr::Died(int32_t id, int32_t killer, const UserText& killerName)
{
    const bool isOwn = _MyChar && _MyChar->_ID == id;
    const auto entity = FindID(id);
    if (_MyChar && _MyChar->assailant == id) _MyChar->assailant = 0; // a respawned creature has the same id
    // Nobody would see the animation of a hidden creature, so it is removed at once. An entity
    // that is not found continues below: its id stays in CreatureDeadList, so that CheckDeadList()
    // can start the death later.
    if (!_MyChar || (entity && !isOwn && !entity->bVisible)) return DeleteEntity(id);
    if (isOwn) {
        _MyChar->killmeID = killer;
        _MyChar->killmeName = killerName;
        constexpr int32_t field = 1;
        _MyChar->hasBegun = GameData::Inst()->ZoneBattleType == field; // reset if the next notification counts a murder
    }
    CreatureDeadList.insert(id);
    CheckDeadList(id);
}

// Starts the death of a creature that was reported dead. True means that the id is in the list,
// even if the entity does not exist yet or is already dying.
bool EntityMgr::CheckDeadList(int32_t id)
{
    if (!CreatureDeadList.contains(id)) return false;
    Dead(FindID(id));
    return true;
}

bool EntityMgr::DeadCheck(const Ref<Entity>& entity)
{
    if (entity->_bIsDead) return true;
    // Health of 0 alone is not enough; the server must also have reported the death.
    if (entity->curHp != 0 || !CreatureDeadList.contains(entity->_ID)) return false;
    constexpr int32_t boss = 6; // stays until the end of the dungeon
    const auto* const row = TableManager::instance()->mTableCreature.Find(entity->_TblID);
    // Removes the creature without an animation. Players, bosses and creatures without a table row
    // stay, but still count as dead.
    if (entity.as<EntityNpc>() && row && row->dwGrade != boss) DeleteEntity(entity->_ID);
    return true;
}

void EntityMgr::Dead(const Ref<Entity>& entity)
{
    // A repeated notification must not start a second task for the same entity.
    if (!entity || IsDying(entity)) return;
    if (entity != _MyChar && !entity->bVisible) return DeleteEntity(entity->_ID);
    // Must come before the task starts, because Dying() takes an entity outside this list as
    // revived or removed.
    _DeadList.push_back(entity);
    startTask(Dying(entity));
}

bool EntityMgr::IsDying(const Ref<Entity>& entity) const
{
    return std::ranges::find(_DeadList, entity) != _DeadList.end();
}

// Takes the reference by value, because the task continues after Dead() has returned.
Task EntityMgr::Dying(Ref<Entity> entity)
{
    const auto game = GameData::Inst();
    if (const auto npc = entity.as<EntityNpc>()) npc->BreakSpell();
    // The boss that ends the dungeon is left in place for the end sequence: its death is not
    // played here, and it stays in _DeadList.
    if (InterStageClear::CheckEndBoss(entity)) {
        if (_MyChar) _MyChar->MoveStop();
        game->bossEntity = entity;
        if (!isWar(game->curZoneType)) entity->_animationMgr->SetAttackSpeed(0.1f);
        co_return;
    }
    Guard("a death", [&] { entity->Dead(); });
    if (entity.as<EntityArenaPlayer>()) co_return; // the match decides when the fighter gets up
    const double end = Time::game() + entity->_animationMgr->GetDieLength();
    Victory::Fallen(*entity);
    const auto isWatching = [&] { // cut-scenes are shown to the end
        return entity == _MyChar && NGUIManager::instance()->IsLoadedActive(NGType::CameraTween);
    };
    // Waits until the animation is over and neither a cut-scene nor Victory holds the entity.
    // Leaving _DeadList ends the wait at once.
    co_await Until(
        [&] { return !IsDying(entity) || (Time::game() >= end && !isWatching() && !Victory::Keeps(*entity)); });
    if (!IsDying(entity)) co_return; // revived, or removed
    if (entity != _MyChar) {
        DeleteEntity(entity->_ID);
        co_return;
    }
    // The player's character is not deleted. Both entries must go, or its next death would be
    // ignored as one already in progress.
    CreatureDeadList.erase(entity->_ID);
    std::erase(_DeadList, entity);
    if (!showsEnding()) AskToRevive(); // the party may have just won
}

void EntityMgr::AskToRevive()
{
    using enum eZONETYPE;
    const auto windows = NGUIManager::instance();
    // A team match shows its own countdown. The other kinds of match show nothing here, and none
    // of them opens the respawn dialog.
    if (ArenaMatch::arenaType == ArenaMatch::ARENATYPE::TEAM)
        windows->GetUI<InterArenaTeamUI>(NGType::ArenaTeamUI, true)->uiArenaStatusTeam->StartCountToRevive();
    if (ArenaMatch::arenaType != ArenaMatch::ARENATYPE::NONE) return;

    const auto game = GameData::Inst();
    const auto own = instance()->_MyChar;
    auto kind = own && !own->killmeName.empty() ? InterRevive::Murder : InterRevive::Death; // only players have names
    float seconds = 0;
    // The zone takes precedence over the cause of death, and a party dungeon over both. A guild
    // battle sets its kind and also gets the 10 seconds; a skull dungeon gets the 10 seconds but
    // keeps Murder or Death.
    switch (game->curZoneType) {
    case ZONETYPE_FACTION_DUNGEON: kind = InterRevive::FactionDungeon; break;
    case ZONETYPE_BOSS_DUNGEON_NOTIME:
    case ZONETYPE_BOSS_DUNGEON_TIME: kind = InterRevive::Boss; break;
    case ZONETYPE_MUNPA_BATTLE: kind = InterRevive::GuildBattle; [[fallthrough]];
    case ZONETYPE_SKULL_DUNGEON: seconds = 10; break;
    default: break;
    }
    if (game->bIsPartyDungeon()) kind = InterRevive::PartyDungeon;
    MessageBox::Clear();
    windows->GetUI<InterRevive>(NGType::Revive, true)->OnOpen(kind, "", seconds);
}

// Respawns in two steps: after the server accepts the request, the zone is joined again, and only
// then is the character revived with the data of the first reply.
void EntityMgr::ReqPlayerRespawn(int32_t type)
{
    const auto onReply = [this](const auto& reply) {
        // The character can be gone by the time a reply arrives, so each callback checks it again.
        if (!_MyChar) return;
        // Ends a Dying() task that is still waiting, which would otherwise open the dialog again.
        std::erase(_DeadList, Ref<Entity>(_MyChar));
        const auto onJoin = [this, reply](const auto&) {
            if (_MyChar) _MyChar->PlayerRespawn(*reply);
        };
        packets().Send_ReqJoinZone(covered(this, onJoin));
    };
    const auto refused = [this](int32_t) {
        if (!_MyChar) return;
        std::erase(_DeadList, Ref<Entity>(_MyChar));
        // A refusal inside a dungeon makes the character leave it. Elsewhere, and in a team match,
        // the player is asked again.
        if (GameData::Inst()->isInDungeon() && ArenaMatch::arenaType != ArenaMatch::ARENATYPE::TEAM)
            _MyChar->ExitDungeon({});
        else
            AskToRevive();
    };
    // Blocks the screen: a second request after the respawn would be refused, and ask again.
    packets().Send_ReqPlayerRespawn(covered(this, onReply, refused), type);
}

// ---- Positions of party and guild members

void EntityMgr::UpdateMemberPos(std::map<uint32_t, MemberMove>& members, int32_t online, uint32_t playerID,
                                const _MOVE& move) const
{
    if (!_MyChar || playerID == user().dwPlayerID) return;
    // Any value other than 1 removes the member, so the map has only members who are online.
    if (online == 1)
        members[playerID] = {move.nZone, Vector3(move.vFrom)};
    else
        members.erase(playerID);
}

void EntityMgr::PartyMemberPosUpdate(int32_t online, uint32_t playerID, const _MOVE& move)
{
    UpdateMemberPos(_partyMemberPos, online, playerID, move);
}

void EntityMgr::GuildMemberPosUpdate(int32_t online, uint32_t playerID, const _MOVE& move)
{
    UpdateMemberPos(_guildMemberPos, online, playerID, move);
}

void EntityMgr::Recv_PARTY_START(int32_t zoneID)
{
    const auto closePages = [] { NGUIManager::instance()->CloseFullMode(); };
    // Zone 0 is ignored. The open pages are closed by the callback given to ChangeZone(), not
    // here.
    if (zoneID != 0 && _MyChar) _MyChar->ChangeZone(zoneID, closePages);
}

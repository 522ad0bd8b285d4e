#include "server/Zone.h"

#include "engine/Random.h"
#include "engine/Time.h"
#include "net/protocol/packets/Player.h"
#include "net/protocol/packets/World.h"
#include "server/GameService.h"
#include "tables/rows/CreatureRows.h"
#include "tables/rows/SkillRows.h"

#include <cmath>

namespace server
{
using Vantor::Enum::eCREATURETYPE;

namespace
{
constexpr float fullTurn = 6.2831853f, goldenAngle = 2.3999632f;
constexpr float longestChase = 40; // from where it lives
constexpr double secondsBetweenBlows = 2;

float distance(const _VECTOR3& a, const _VECTOR3& b) { return std::hypot(a.x - b.x, a.z - b.z); }
} // namespace

int32_t damage(const Abilities& attacker, const _TABLE_SKILL* skill, const Abilities& victim)
{
    const float blow =
        Random::range(attacker[+eABILITY::PHYSICAL_OFFENCE_MIN], attacker[+eABILITY::PHYSICAL_OFFENCE_MAX]);
    const float rest = blow * (skill ? skill->fDamage : 1) - victim[+eABILITY::PHYSICAL_DEFENCE] / 2;
    return std::max(1, static_cast<int32_t>(rest));
}

Zone::Zone(GameService& service, int32_t id) : service(service), id(id)
{
    for (const auto* place : service.tables.Query("nZone_Number = {0}", service.tables.mTablePosition, id)) {
        const _TABLE_CREATURE* row = service.tables.mTableCreature.Find(place->npcID1);
        for (int32_t i = 0; row && i < place->npc_count; ++i) {
            // Around the place, the next always a bit further out.
            const float distance =
                place->fradius * std::sqrt(static_cast<float>(i) / static_cast<float>(place->npc_count));
            const float angle = goldenAngle * static_cast<float>(i);
            Creature creature{.sequence = service.nextSequence(), .row = row, .place = place};
            creature.home = service.onGround(id, place->fCoordinate01X + distance * std::cos(angle),
                                             place->fCoordinate01Z + distance * std::sin(angle));
            if (const auto* ability = service.tables.mTableCreatureAbility.Find(row->dwAbility_index))
                creature.abilities = ability->info.value;
            appear(creature);
            creatures.emplace(creature.sequence, creature);
        }
    }
}

void Zone::appear(Creature& creature)
{
    creature.position = creature.home;
    creature.points = {std::max(1, static_cast<int32_t>(creature.abilities[+eABILITY::HEALTH_POINT])),
                       static_cast<int32_t>(creature.abilities[+eABILITY::MANA_POINT])};
    creature.next = Time::real() + 3 + creature.sequence % 7; // not all at once
}

std::vector<Player*> Zone::players() const
{
    std::vector<Player*> here;
    for (Player* player : service.playing())
        if (player->isInZone && player->record.Pos.nZone == id) here.push_back(player);
    return here;
}

void Zone::enter(Player& player)
{
    const auto add = [](const _CREATURE_PC& creature) {
        return _PACKET_BROADCAST_CREATURE_ADD{
            .eCreatureType = eCREATURETYPE::CREATURE_PC, .nSequenceID = creature.nSequenceID, .Move = creature.Move};
    };
    for (Player* other : players())
        if (other != &player) player.send(add(other->creature()));
    player.isInZone = true;
    send(add(player.creature()), &player);
    for (const auto& [sequence, creature] : creatures)
        if (creature.isAlive())
            player.send(_PACKET_BROADCAST_CREATURE_ADD{.eCreatureType = eCREATURETYPE::CREATURE_NPC,
                                                       .nSequenceID = sequence,
                                                       .Move = move(creature, creature.position)});
}

void Zone::leave(Player& player)
{
    if (!player.isInZone) return;
    player.isInZone = false;
    send(
        _PACKET_BROADCAST_CREATURE_REMOVE{.eCreatureType = eCREATURETYPE::CREATURE_PC, .nSequenceID = player.sequence});
}

void Zone::update()
{
    if (players().empty()) return;
    for (auto& [sequence, creature] : creatures) {
        if (Time::real() < creature.next) continue;
        if (!creature.isAlive()) {
            appear(creature);
            send(_PACKET_BROADCAST_CREATURE_ADD{.eCreatureType = eCREATURETYPE::CREATURE_NPC,
                                                .nSequenceID = sequence,
                                                .Move = move(creature, creature.position)});
        } else if (creature.target) {
            fight(creature);
        } else if (const float far = creature.place->fPatrolDistance; far > 0) {
            const float angle = static_cast<float>(std::fmod(creature.next * sequence, fullTurn));
            walk(creature, service.onGround(id, creature.home.x + far * std::cos(angle),
                                            creature.home.z + far * std::sin(angle)));
            creature.next += 8;
        } else {
            creature.next = INFINITY;
        }
    }
}

void Zone::walk(Creature& creature, const _VECTOR3& to)
{
    _PACKET_BROADCAST_CREATURE_MOVE packet{.nSequenceID = creature.sequence};
    const _VECTOR3 from = std::exchange(creature.position, to);
    packet.Move = move(creature, from);
    std::ranges::copy(creature.points, packet.nPoint.begin());
    send(packet);
}

void Zone::fight(Creature& creature)
{
    const auto here = players();
    const auto found = std::ranges::find(here, creature.target, &Player::sequence);
    Player* const victim = found == here.end() ? nullptr : *found;
    if (!victim || victim->point(ePOINT::HP) <= 0 || distance(creature.home, victim->record.Pos.vPos) > longestChase) {
        creature.target = 0;
        walk(creature, creature.home);
        creature.next = Time::real() + 5;
        return;
    }
    const _VECTOR3 place = victim->record.Pos.vPos;
    const float way = distance(creature.position, place);
    if (way <= creature.abilities[+eABILITY::OFFENCE_RANGE] + 1) {
        strike(creature, *victim);
        creature.next = Time::real() + secondsBetweenBlows;
    } else {
        const _VECTOR3 from = creature.position;
        const float part = (way - 1) / way; // it stops in front of the player
        walk(creature, {from.x + (place.x - from.x) * part, place.y, from.z + (place.z - from.z) * part});
        creature.next = Time::real() + way / std::max(1.f, creature.abilities[+eABILITY::RUN_SPEED]);
    }
}

void Zone::strike(Creature& creature, Player& victim)
{
    const _TABLE_SKILL* skill = service.tables.mTableSkill.Find(creature.row->dwBasicSkill_index);
    if (!skill) return;
    send(_PACKET_BROADCAST_CREATURE_ATTACK{.nAttackID = creature.sequence,
                                           .nTargetID = victim.sequence,
                                           .nSkillID = skill->dwID,
                                           .nAnimation = skill->dwMotion_index});
    const int32_t lost = damage(creature.abilities, skill, victim.record.fAbility);
    victim.point(ePOINT::HP) = std::max(0, victim.point(ePOINT::HP) - lost);
    _PACKET_BROADCAST_HIT hit{.nAttackerID = creature.sequence};
    std::ranges::copy(creature.points, hit.nPoint.begin());
    hit.Victim[0] = {.nTargetID = victim.sequence,
                     .eJudge = eJUDGE::JUDGE_SUCCESS,
                     .eDamage = eDAMAGE::DAMAGE_HP,
                     .nDamage = lost,
                     .nPoint = victim.record.nPoint};
    send(hit);
    if (victim.point(ePOINT::HP) == 0)
        send(_PACKET_BROADCAST_CREATURE_DIE{.nAttackID = creature.sequence, .nDeadID = victim.sequence});
}

_MOVE Zone::move(const Creature& creature, const _VECTOR3& from) const
{
    const bool walks = from.x != creature.position.x || from.z != creature.position.z;
    return {.nZone = id,
            .eMoveType = walks ? eMOVETYPE::MOVETYPE_WALK : eMOVETYPE::MOVETYPE_STOP,
            .vFrom = from,
            .vTo = creature.position};
}

_CREATURE_NPC Zone::describe(const Creature& creature) const
{
    const _TABLE_POSITION& place = *creature.place;
    return {.nSequenceID = creature.sequence,
            .dwUniqueID = place.dwID,
            .nTableID = creature.row->dwID,
            .nLevel = creature.row->dwLevel_Max,
            .eFaction = static_cast<eFACTION>(creature.row->dwClassifyForce),
            .vFace = {place.DirectX, place.DirectY, place.DirectZ},
            .Move = move(creature, creature.position),
            .nPoint = creature.points,
            .fAbility = creature.abilities};
}

void Zone::hurt(Creature& creature, int32_t lost, Player& attacker)
{
    creature.points[0] = std::max(0, creature.points[0] - lost);
    if (!creature.isAlive()) return die(creature, attacker);
    if (creature.target) return;
    creature.target = attacker.sequence;
    creature.next = Time::real() + 0.5;
}

void Zone::die(Creature& creature, Player& killer)
{
    creature.target = 0;
    creature.next = creature.place->Regen_time > 0 ? Time::real() + creature.place->Regen_time : INFINITY;
    send(_PACKET_BROADCAST_CREATURE_DIE{
        .nAttackID = killer.sequence, .nDeadID = creature.sequence, .szNickName = killer.record.szNickName});
    killer.point(ePOINT::GOLD) += creature.row->dwGold;
    if (creature.row->dwExp > 0) killer.addExperience(creature.row->dwExp);
}
} // namespace server

// Attacks. The client names whom its attack reaches, and tells when each blow of it lands.

#include "engine/Random.h"
#include "net/protocol/packets/Player.h"
#include "net/protocol/packets/World.h"
#include "server/Answer.h"
#include "tables/rows/CreatureRows.h"
#include "tables/rows/SkillRows.h"

using namespace server;

// Begins an attack: pays for the skill and remembers it with the client's key and victims. Nothing
// is hurt yet; the hit packets with the same key do that.
HEAR(_PACKET_REQUEST_PLAYER_ATTACK)
{
    const _TABLE_SKILL* skill = player.service.tables.mTableSkill.Find(request.nSkillID);
    if (!skill || player.point(ePOINT::HP) <= 0) return;
    player.pay(ePOINT::MP, skill->dwUseMp);

    // Replaces the attack before it, so that late blows with the older key are ignored.
    player.attack = {.key = request.nAttackKey, .skill = skill, .victims = request.nVictimID};
    // The target must be among the victims to be hurt. If it is missing, it takes the last place:
    // 7, 8, 0 with target 9 becomes 7, 8, 9. In a full list, the last victim gives way.
    if (std::ranges::find(request.nVictimID, request.nTargetID) == request.nVictimID.end())
        player.attack.victims.back() = request.nTargetID;
    player.service.zone(player.record.Pos.nZone)
        .send(_PACKET_BROADCAST_CREATURE_ATTACK{.nAttackKey = request.nAttackKey,
                                                .nAttackID = player.sequence,
                                                .nTargetID = request.nTargetID,
                                                .nSkillID = request.nSkillID,
                                                .nType = request.nType,
                                                .nMP = player.point(ePOINT::MP),
                                                .nAnimation = request.nAnimation},
              &player);
}

static int32_t damage(const Player& attacker, const _TABLE_SKILL& skill, const Creature& victim)
{
    const auto& strength = attacker.record.fAbility;
    const float blow =
        Random::range(strength[+eABILITY::PHYSICAL_OFFENCE_MIN], strength[+eABILITY::PHYSICAL_OFFENCE_MAX]);
    // Half of the defence is subtracted after the skill's factor: a blow of 50 with factor 1.5
    // against defence 20 gives 75 - 10 = 65. A negative rest still costs 1 point.
    const float rest = blow * skill.fDamage - victim.abilities[+eABILITY::PHYSICAL_DEFENCE] / 2;
    return std::max(1, static_cast<int32_t>(rest));
}

HEAR(_PACKET_REQUEST_PLAYER_HIT)
{
    if (!player.attack.skill || player.attack.key != request.nAttackKey) return;
    Zone& zone = player.service.zone(player.record.Pos.nZone);
    _PACKET_BROADCAST_HIT hit{.nAttackerID = player.sequence, .nAttackKey = request.nAttackKey, .nType = request.nType};
    std::vector<Creature*> dead;
    for (size_t i = 0; i < hit.Victim.size(); ++i) {
        const auto found = zone.creatures.find(player.attack.victims[i]);
        if (found == zone.creatures.end()) continue;
        Creature& victim = found->second;
        // Skips those that an earlier blow has killed, so that kill() does not run twice for one
        // death.
        if (!victim.isAlive() || victim.row->dwType != eCREATURETYPE::MONSTER) continue;

        const int32_t lost = damage(player, *player.attack.skill, victim);
        // Stops at 0, but the packet reports the full loss: with 30 points left and a loss of 65,
        // it says 65.
        victim.points[0] = std::max(0, victim.points[0] - lost);
        if (!victim.isAlive()) dead.push_back(&victim);
        hit.Victim[i] = {.nTargetID = victim.sequence,
                         .eJudge = eJUDGE::JUDGE_SUCCESS,
                         .eDamage = eDAMAGE::DAMAGE_HP,
                         .nDamage = lost};
        std::ranges::copy(victim.points, hit.Victim[i].nPoint.begin());
    }
    hit.nPoint = player.record.nPoint;
    zone.send(hit);
    // Comes after the loop and the broadcast, so that the zone gets the blow before the deaths,
    // and the loop does not depend on what kill() changes.
    for (Creature* victim : dead) zone.kill(*victim, player);
}

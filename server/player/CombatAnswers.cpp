// Attacks. The client names the targets, and reports when each hit lands.

#include "combat/CoolTime.h"
#include "combat/DirectEffects.h"
#include "combat/SkillArea.h"
#include "net/protocol/packets/Player.h"
#include "net/protocol/packets/World.h"
#include "player/Creatures.h"
#include "server/features/arena/TeamMatch.h"
#include "server/net/Answer.h"
#include "server/player/PublicRecord.h"
#include "server/SharedState.h"
#include "server/world/Zone.h"
#include "tables/rows/CreatureRows.h"
#include "tables/rows/SkillRows.h"

#include <numeric>

using namespace server;

// The value of `nType` that marks an attack by the summoned pet. Every other value counts as the
// player's own attack.
constexpr int32_t byPet = 1;

// The comparison serves as an index: 0 for the player, 1 for the pet. Both can therefore have an
// attack under way at once without overwriting each other's remaining blows.
static Player::Attack& attackOf(Player& player, int32_t type) { return player.attacks[type == byPet]; }

static const Abilities& strengthOf(const Player& player, int32_t type)
{
    // petAbility() gives 0 without a summoned pet. If the table has no entry for the id, the
    // player's own abilities are used, which is also the path for the player's own attacks.
    const int32_t pet = type == byPet ? player.petAbility(ePETSLOT::PETSLOT_SPAWN) : 0;
    const auto* its = player.service.tables.mTableCreatureAbility.Find(pet);
    return its ? its->info.value : player.record.fAbility;
}

/// Whether the attack is a plain one, or a learned skill against enemies or for healing.
static bool isAttack(Player& player, int32_t type, int32_t id, const _TABLE_SKILL* skill)
{
    constexpr int32_t enemies = 2;
    // A plain attack has no skill, so `skill` may be null from here on in both handlers. Any other
    // id without a table entry is refused below.
    if (id == 0) return true;
    return skill && (skill->dwTargetType == enemies || IsHealSkill(skill)) &&
           (type == byPet ? player.petKnows(id) : player.knows(id, false));
}

static bool canFight(const Player& player) { return player.isInZone && player.isAlive(); }

/// Counts an attack by the player or the pet. Returns false above the rate limit. Bursts against players are smaller, so that
/// attacks delayed by the network do not all hit at once.
static bool countAttack(Player& player, int32_t type, int32_t target)
{
    constexpr double interval = 0.5; // the shortest attack animation takes 0.6 s
    constexpr int32_t atOnce = 50, atPlayers = 10;
    // Player and pet have limiters of their own, so neither uses up the other's allowance. The
    // burst is chosen anew for each attack, by whether its target is a player.
    return player.attackLimiters[type == byPet].allow(interval, player.zone().findPlayer(target) ? atPlayers : atOnce);
}

/// Whether the skill's cooldown is over. If so, restarts the cooldown. Lag compensation: accepts a skill up to half a cooldown
/// early.
static bool hasCooled(Player& player, const _TABLE_SKILL& skill)
{
    const int32_t seconds = CoolTimeFor(skill.dwCoolTime, player.record.fAbility);
    // The limiter belongs to the skill group, so all skills of a group share one cooldown.
    // Player::learn() clears these limiters.
    return player.skillLimiters[skill.dwSkillGroup].allow(seconds, 1);
}

/// Hit detection: whether the attack reaches `victim`. Lag compensation: tolerates a second of movement and some metres.
static bool isWithinReach(Player& player, const _PACKET_REQUEST_PLAYER_ATTACK& request, int32_t victim)
{
    constexpr float aside = 3, late = 1, petsReach = 30, anywhere = 1000;
    const Zone& zone = player.zone();
    const auto place = zone.findOpponent(victim);
    if (!place) return false;
    const auto& own = player.record.fAbility;
    const auto* const skill = player.service.tables.mTableSkill.Find(request.nSkillID);
    // The order of these lines matters, since later ones override earlier ones: first the plain
    // attack range, then the skill's range, then `anywhere` for skills without a distance, and
    // finally the fixed reach of pets.
    float reach = own[+eABILITY::OFFENCE_RANGE], speed = own[+eABILITY::RUN_SPEED];
    if (skill) reach = static_cast<float>(std::max(skill->dwDistance, skill->dwRangeValue1_1));
    if (skill && skill->dwDistance == 0) reach = anywhere;
    if (request.nType == byPet) reach = petsReach;
    if (const auto creature = zone.creatures.find(victim); creature != zone.creatures.end()) {
        const _TABLE_CREATURE& row = *creature->second.row;
        // Large creatures can be hit from further away, because the distance is measured to their
        // center.
        reach += row.fUnitsize * row.fRadius;
        speed += creature->second.abilities[+eABILITY::RUN_SPEED];
    } else {
        // findOpponent() has found the victim and it is not a creature, so it has to be a player
        // and the pointer is not null.
        speed += zone.findPlayer(victim)->record.fAbility[+eABILITY::RUN_SPEED];
    }
    // Multiplying by (1, 0, 1) drops the height, so slopes and jumps do not count.
    const Vec3 way = (Vector3(place->position) - Vector3(player.record.Pos.vPos)) * Vec3(1, 0, 1);
    // `speed` is the sum for both sides, as they may move apart. With a reach of 2 and speeds of 5
    // and 4, up to 2 + 3 + 9 = 14 metres are accepted.
    return way.length() <= reach + aside + late * speed;
}

/// Hit detection for an area of effect (AoE): whether `victim` is in the skill's area, with a tolerance of 1.5 m. Also true if
/// the area cannot be checked, for example for pets.
static bool reachesBeside(Player& player, const _PACKET_REQUEST_PLAYER_ATTACK& request, int32_t victim)
{
    constexpr float late = 1.5f; // metres
    const auto* const skill = player.service.tables.mTableSkill.Find(request.nSkillID);
    const auto target = player.zone().findOpponent(request.nTargetID), other = player.zone().findOpponent(victim);
    if (!skill || !target || !other || request.nType == byPet) return true;
    // Both places are taken relative to the attacker and without height, since the area starts
    // there and points towards the main target.
    const auto way = [from = Vector3(player.record.Pos.vPos)](const _VECTOR3& to) {
        return (Vector3(to) - from) * Vec3(1, 0, 1);
    };
    // Negative depths lie outside the area: a victim 1 m outside is still hit, one 2 m outside is
    // not.
    return DepthInArea(*skill, way(target->position), way(other->position)) >= -late;
}

/// Adjusts damage between players by their PvP abilities. Also reduces the damage of attackers from level 8 on, because damage
/// grows faster than health.
static _TARGET betweenPlayers(_TARGET blow, int32_t level, const Abilities& attacker, const Abilities& victim)
{
    // Without this, `whole` would turn a blow without damage into one of 1.
    if (blow.nDamage == 0) return blow;
    constexpr float share = 0.0001f, leastFelt = 0.2f, lastWholeLevel = 7;
    // Up to level 7 the factor is 1, at level 14 it is 0.5. A reduction of 9000 would leave a
    // tenth of the damage, but `leastFelt` raises that to a fifth.
    const float part = std::min(lastWholeLevel / static_cast<float>(level), 1.0f),
                more = attacker[+eABILITY::ADDITIONAL_PVP_DAMAGE_PERCENT] * share,
                felt = std::max(1 - victim[+eABILITY::REDUCE_PVP_DAMAGE_PERCENT] * share, leastFelt);
    const float usual = static_cast<float>(blow.nDamage) * part * felt;
    const auto whole = [](float damage) { return std::max(1, static_cast<int32_t>(damage)); };
    blow.nDamage = whole(usual);
    // The bonus is sent apart from the base damage, so only the difference is stored. 1000 damage
    // at level 14 gives about 500; with a bonus of 5000, that is 50 %, about 250 are added.
    blow.nAddDamage[+eADD_DAMAGE::ADD_DAMAGE_PVP_P] = whole(usual * (1 + more)) - blow.nDamage;
    return blow;
}

/// Adds health or mana up to the maximum. Returns the added amount.
static int32_t gain(Player& player, Healing healing)
{
    int32_t& point = player.point(healing.point);
    // Uses the number of the point as an index into the abilities, so it works only for points
    // whose maximum has the same number there. At 950 of 1000, healing by 200 gains 50. A value
    // above the maximum gains nothing and is not lowered.
    const int32_t most = static_cast<int32_t>(player.record.fAbility[+healing.point]),
                  gained = std::clamp(healing.amount, 0, std::max(0, most - point));
    point += gained;
    return gained;
}

/// Applies the whole effect of a healing skill at the first of its hits.
static void heal(Player& player, Player::Attack& attack)
{
    // The handler for hits ignores an attack without blows left, so the remaining hits of this
    // skill do not heal again.
    attack.blowsLeft = 0;
    for (size_t i = 0; i < attack.skill->aura_infos.size(); ++i) {
        const size_t kind = HealKind(attack.skill->GetAuraTable(i));
        if (kind >= kindsOfHealing) continue;
        const Healing healing = HealingOf(kind, attack.skill->aura_infos[i].fValue, player.record.fAbility);
        const int32_t gained = gain(player, healing);
        if (gained == 0) continue;
        const auto points = pointsForOthers(player);
        player.zone().send(_PACKET_BROADCAST_CREATURE_HEAL{
            .nCreatureID = player.sequence, .ePoint = healing.point, .nHeal = gained, .nPoint = points});
        // Restored health is also shown as a hit on the player itself. Other points need only the
        // message above.
        if (healing.point != ePOINT::HP) continue;
        _PACKET_BROADCAST_HIT news{.nAttackerID = player.sequence, .nAttackKey = attack.key, .nPoint = points};
        news.Victim[0] = {.nTargetID = player.sequence,
                          .eJudge = eJUDGE::JUDGE_SUCCESS,
                          .eDamage = eDAMAGE::HEAL_HP,
                          .nDamage = gained,
                          .nPoint = points};
        player.zone().send(news);
    }
    player.zone().addAuras(*attack.skill, player.sequence, {});
    if (TeamMatch* const match = TeamMatch::of(player)) match->struck(player, player, 0); // sends the new HP
}

HEAR(_PACKET_REQUEST_PLAYER_ATTACK)
{
    constexpr int32_t mostHits = 20;
    const _TABLE_SKILL* skill = player.service.tables.mTableSkill.Find(request.nSkillID);
    // The count comes last, so that attacks refused for other reasons do not use up the rate
    // limit.
    if (!isAttack(player, request.nType, request.nSkillID, skill) || !canFight(player) ||
        !countAttack(player, request.nType, request.nTargetID))
        return;
    // Has to precede the checks of reach, which measure from the player's position.
    player.service.sharedState->movementCheck.confirmPosition(player);
    const bool isThere = player.zone().findOpponent(request.nTargetID).has_value(); // the target may be dead by now
    if (isThere && !isWithinReach(player, request, request.nTargetID)) return;
    // Restarts the cooldown when it succeeds, so it follows the check of reach: a target too far
    // away costs neither cooldown nor mana. Paying throws a Refusal if the mana does not suffice.
    if (skill && !hasCooled(player, *skill)) return;
    if (skill) player.pay(ePOINT::MP, skill->dwUseMp);
    player.longestCombo = std::max(player.longestCombo, request.nComboCount);

    Player::Attack& attack = attackOf(player, request.nType);
    const int32_t hits = std::clamp(request.nHitCount, 1, mostHits);
    // Replaces the previous attack. Hits still arriving for the old key are ignored from now on.
    attack = {
        .key = request.nAttackKey, .skill = skill, .hits = hits, .blowsLeft = hits, .victims = {request.nTargetID}};
    const bool hasArea = skill && skill->dwRangeType != 0;
    size_t count = 1;
    // The main target and up to `dwApplyCount1` others: a count of 3 allows four victims, as long
    // as the array has room.
    const size_t most = std::min(attack.victims.size(), count + (hasArea ? skill->dwApplyCount1 : 0));
    // The search for duplicates also skips the zeros of unused entries in the request, because the
    // unfilled places of `attack.victims` are 0 as well.
    for (const int32_t victim : request.nVictimID)
        if (count < most && std::ranges::count(attack.victims, victim) == 0 && isWithinReach(player, request, victim) &&
            reachesBeside(player, request, victim))
            attack.victims[count++] = victim;
    player.zone().send(_PACKET_BROADCAST_CREATURE_ATTACK{.nAttackKey = request.nAttackKey,
                                                         .nAttackID = player.sequence,
                                                         .nTargetID = request.nTargetID,
                                                         .nSkillID = request.nSkillID,
                                                         .nType = request.nType,
                                                         .nMP = player.point(ePOINT::MP),
                                                         .nAnimation = request.nAnimation});
}

HEAR(_PACKET_REQUEST_PLAYER_HIT)
{
    Player::Attack& attack = attackOf(player, request.nType);
    if (attack.key != request.nAttackKey || attack.blowsLeft == 0 || !canFight(player)) return;
    if (IsHealSkill(attack.skill)) return heal(player, attack);
    --attack.blowsLeft;
    const Abilities& strength = strengthOf(player, request.nType);
    const auto blowTo = [&](const Abilities& victim) { return rollBlow(strength, attack.skill, victim, attack.hits); };
    Zone& zone = player.zone();
    _PACKET_BROADCAST_HIT hit{.nAttackerID = player.sequence, .nAttackKey = request.nAttackKey, .nType = request.nType};
    // These arrays run parallel to `attack.victims` and `hit.Victim`. An entry stays null if
    // nothing was struck there, which the second loop relies on.
    std::array<Creature*, 10> creatures{};
    std::array<Player*, 10> players{};
    for (size_t i = 0; i < attack.victims.size(); ++i) {
        _TARGET& result = hit.Victim[i];
        if (Player* const other = zone.findPlayer(attack.victims[i])) {
            const Abilities& its = other->record.fAbility;
            const _TARGET blow = betweenPlayers(blowTo(its), player.point(ePOINT::LEVEL), strength, its);
            const auto struck = zone.strike(player, *other, blow);
            if (!struck) continue;
            players[i] = other;
            result = *struck;
            continue;
        }
        const auto found = zone.creatures.find(attack.victims[i]);
        if (found == zone.creatures.end()) continue;
        Creature& victim = found->second;
        if (!victim.isAlive() || !zone.mayAttack(player, victim)) continue;
        creatures[i] = &victim;
        result = blowTo(victim.abilities);
        result.nTargetID = victim.sequence;
        // Announces the health that will be left. Creatures lose theirs only after the message is
        // sent, while strike() has already dealt with players.
        result.nPoint = {std::max(0, victim.points[0] - result.nDamage), victim.points[1]};
    }
    const int32_t lost = std::accumulate(hit.Victim.begin(), hit.Victim.end(), 0,
                                         [](int32_t sum, const _TARGET& each) { return sum + lossBy(each); });
    // The share is in ten-thousandths: of 5000 lost points, 300 gives back 150. The product is
    // computed in 64 bits because it can exceed 32. Attacks by the pet give nothing back.
    if (attack.skill && request.nType != byPet)
        gain(player, {.amount = static_cast<int32_t>(int64_t(lost) * AbsorbedBy(*attack.skill) / 10'000)});
    hit.nPoint = pointsForOthers(player);
    zone.send(hit); // before any death
    std::vector<int32_t> hurt;
    for (size_t i = 0; i < hit.Victim.size(); ++i) {
        player.hardestBlow = std::max(player.hardestBlow, lossBy(hit.Victim[i]));
        if (creatures[i] && creatures[i]->isAlive()) zone.hurt(*creatures[i], hit.Victim[i].nDamage, player);
        if (TeamMatch* const match = players[i] ? TeamMatch::of(player) : nullptr)
            match->struck(player, *players[i], lossBy(hit.Victim[i]));
        if (players[i] && !players[i]->isAlive()) zone.murdered(*players[i], player);
        // Auras reach only those who were hit and survive. Unused entries have 0 health and drop
        // out here too.
        if (hit.Victim[i].eJudge != eJUDGE::JUDGE_MISS && hit.Victim[i].nPoint[+ePOINT::HP] > 0)
            hurt.push_back(hit.Victim[i].nTargetID);
    }
    if (attack.skill) zone.addAuras(*attack.skill, player.sequence, hurt);
}

/*
 * Computes attacks, hits and healing of arena fighters, and reports the results as packets to the
 * client's own packet handling. Attack() fixes the judgement and the damage of all hits and stores
 * them under a key; each Hit() with that key applies the next one, so Attack() must come first. HP
 * and MP change through SetPower(), which keeps them in range. directEffects_ carries skill
 * bonuses between these steps, and healEffects_ holds periodic healing, which continues only while
 * RunHealEffects() is called.
 */
#include "combat/AttackJudge.h"
#include "combat/DirectEffects.h"
#include "engine/Time.h"
#include "net/protocol/packets/Player.h"
#include "net/protocol/packets/World.h"
#include "packets/PacketManager.h"
#include "tables/rows/CreatureRows.h"
#include "tables/rows/GrowthRows.h"
#include "tables/rows/SkillRows.h"
#include "tables/TableManager.h"
#include "world/EntityArenaPlayer.h"
#include "world/EntityPet.h"

#include <numeric>

// Combat rules of the single arena, which the client computes. Percentages are in units of 0.01 %.

using enum eABILITY;

namespace
{
constexpr int32_t byPet = 1;
// Turns the percentage units into a factor: 2500 becomes 0.25.
constexpr float share = 0.0001f;

const _TABLE_SKILL* rowOf(int32_t skill) { return TableManager::instance()->mTableSkill.Find(skill); }

template <class Packet> void tell(const Packet& packet)
{
    // Hands over a copy, so a handler can keep the packet after the caller's has gone.
    packets().Parse(packet.nID, std::make_shared<Packet>(packet));
}
} // namespace

// ---- Abilities

float EntityArenaPlayer::GetAbility(eABILITY ability, int32_t type) const
{
    auto& tables = *TableManager::instance();
    const _PET_DATA* const pet = type == byPet && _pet ? &_pet->_PetData : nullptr;
    const _TABLE_Pet* const kind = pet ? tables.mTablePet.Find(pet->nPetID) : nullptr;
    const _TABLE_CREATURE* const creature =
        kind ? tables.mTableCreature.Find(kind->petinfo[static_cast<size_t>(pet->nLevel)].creatureID) : nullptr;
    const auto* const row = creature ? tables.mTableCreatureAbility.Find(creature->dwAbility_index) : nullptr;
    // The pet's values count only if every lookup succeeds. Otherwise, even an attack by the pet
    // uses the abilities of the player.
    return row ? row->info.value[+ability] : info->fAbility[+ability];
}

eJUDGE EntityArenaPlayer::GetAttackJudge(const EntityArenaPlayer& target, int32_t type) const
{
    // The target always defends with the player's own abilities (type 0), also against a pet.
    return JudgeAttack(GetAbility(HITRATE, type) - target.GetAbility(AVOIDRATE, 0),
                       GetAbility(CRITICAL_HITRATE, type) - target.GetAbility(CRITICAL_AVOIDRATE, 0));
}

/// Returns the share of the damage that is blocked, 0 to 1.
float EntityArenaPlayer::GetDefence() const
{
    const float defence = GetAbility(PHYSICAL_DEFENCE, 0);
    // A defence of 30,000 blocks half; level 100 adds 0.07, which makes 0.57. The clamp keeps the
    // factor 1 - GetDefence() from becoming negative.
    return std::clamp(defence / (defence + 30'000) + static_cast<float>(GetPower(ePOINT::LEVEL)) * 0.0007f, 0.0f, 1.0f);
}

void EntityArenaPlayer::SetPower(ePOINT point, int32_t power)
{
    const auto most = static_cast<int32_t>(info->fAbility[+point]); // maximum: the ability of this number
    // Callers can pass any sum or difference: too much damage ends at 0, too much healing at the
    // maximum. The inner max() keeps the bounds in order, which std::clamp requires.
    info->nPoint[+point] = std::clamp(power, 0, std::max(most, 0));
}

// ---- Attack: its result is fixed at the start

void EntityArenaPlayer::Attack(int32_t key, int32_t skillID, int32_t animation, int32_t type, int32_t hitCount)
{
    const auto target = Opponent();
    const _TABLE_SKILL* const skill = rowOf(skillID);
    HitData attack{.nSkillID = skillID, .nType = type, .nHitCount = hitCount};
    if (!IsHealSkill(skill)) {
        // Such an attack ends without a packet, cost or stored hits. The upper limit protects the
        // fixed array that Resolve() fills.
        if (hitCount < 1 || hitCount > std::ssize(attack.hits) || GetPower(ePOINT::HP) < 1) return;
        // Absorption starts anew here, and ApplyHit() adds it at the first hit. Additional damage
        // is cleared only after Resolve(), because it was collected by earlier hits and counts for
        // this attack.
        directEffects_[eDE_ABSORB_DAMAGE] = 0;
        if (target) Resolve(attack, *target);
        directEffects_[eDE_ADDINATIONAL_DAMAGE] = 0;
    }
    if (skill) SetPower(ePOINT::MP, GetPower(ePOINT::MP) - skill->dwUseMp);
    // Stored before the packet goes out, so that a Hit() in response finds the attack. An older
    // attack with the same key is replaced.
    hitData_[key] = attack;
    tell(_PACKET_BROADCAST_CREATURE_ATTACK{.nAttackID = _ID,
                                           .nTargetID = target ? target->_ID : 0,
                                           .nSkillID = skillID,
                                           .nType = type,
                                           .nMP = GetPower(ePOINT::MP),
                                           .nAnimation = animation});
}

void EntityArenaPlayer::Resolve(HitData& attack, const EntityArenaPlayer& target)
{
    const int32_t type = attack.nType;
    const auto own = [&](eABILITY ability) { return GetAbility(ability, type); };
    const auto its = [&](eABILITY ability) { return target.GetAbility(ability, type); };
    attack.nTargetID = target._ID;
    attack.eJudge = GetAttackJudge(target, type);
    // The attack remains stored after a miss, and Hit() still reports the judgement.
    if (attack.eJudge == eJUDGE::JUDGE_MISS) return;

    // Reductions take at most 80 %: 3000 and 6000 would be 90 %, but give -0.8. The attacker's
    // increase is added afterwards, so 2000 leads to the factor 1 - 0.8 + 0.2 = 0.4.
    const float less = std::max(-its(REDUCE_PVP_DAMAGE_PERCENT) * share - its(REDUCE_DAMAGE) * share, -0.8f);
    float damage = Random::range(own(PHYSICAL_OFFENCE_MIN), own(PHYSICAL_OFFENCE_MAX)) *
                       (1 + less + own(INCREASE_PHYSICAL_OFFENCE_PERCENT) * share) -
                   2 * its(REDUCE_PVP_DAMAGE);
    if (const _TABLE_SKILL* const skill = rowOf(attack.nSkillID)) {
        const float magic = Random::range(own(MAGICAL_OFFENCE_MIN), own(MAGICAL_OFFENCE_MAX));
        // With fDamage 1.5, magic 2000 and a magical defence of 1000, the factor is (3 + 0.2) *
        // 0.9 = 2.88.
        damage *= (2 * skill->fDamage + magic * share) * (1 - target.info->fAbility[+MAGICAL_DEFENCE] * share);
    }
    // The fixed reduction above can exceed the damage; without this limit, a hit would heal the
    // target.
    damage = std::max(damage, 0.0f);
    const bool ignoresDefence = own(IGNORE_DEFENECE) > 0 && happens(own(IGNORE_DEFENECE));
    if (!ignoresDefence) damage *= 1 - target.GetDefence();
    if (attack.eJudge == eJUDGE::JUDGE_CRITICAL) damage *= 1 + own(CRITICAL_DAMAGE) * share;

    // All hits together deal a tenth of the damage.
    const auto whole = [&](eABILITY ability) { return static_cast<int32_t>(own(ability)); };
    // Used as a rate, not as points: 500 adds 5 % of each hit's damage.
    const int32_t more = whole(ADDITIONAL_DAMAGE) + directEffects_[eDE_ADDINATIONAL_DAMAGE];
    int32_t left = static_cast<int32_t>(damage) / 10, leftAgainstPlayers = whole(ADDITIONAL_PVP_DAMAGE) / 10;
    for (int32_t hit = 0; hit < attack.nHitCount; ++hit) {
        const int32_t hitsLeft = attack.nHitCount - hit;
        _TARGET& part = attack.hits[static_cast<size_t>(hit)];
        const auto shareOf = [&](int32_t rate) {
            return static_cast<int32_t>(static_cast<float>(rate) * static_cast<float>(part.nDamage) * share);
        };
        // Dividing the rest by the remaining hits loses nothing to rounding: 100 in three hits
        // gives 33, 33 and 34. shareOf() reads nDamage, so this line must come before its calls.
        left -= part.nDamage = left / hitsLeft;
        leftAgainstPlayers -= part.nAddDamage[1] = leftAgainstPlayers / hitsLeft;
        part.nAddDamage[0] = shareOf(more);
        part.nAddDamage[5] = shareOf(whole(ADDITIONAL_PVP_DAMAGE_PERCENT));
    }
}

// ---- Hit

void EntityArenaPlayer::Hit(int32_t type, int32_t attackKey)
{
    const auto found = hitData_.find(attackKey);
    if (found == hitData_.end() || GetPower(ePOINT::HP) < 1) return;
    HitData& attack = found->second;
    const _TABLE_SKILL* const skill = rowOf(attack.nSkillID);
    // Healing ignores the stored hits, and is computed from the abilities at this moment.
    if (IsHealSkill(skill)) return HealSkill(*skill);
    _TARGET victim;
    const auto target = Opponent();
    // The hit only lands on the fighter that was the target in Attack(), and only if still alive.
    // Otherwise, an empty victim is reported.
    if (target && target->_ID == attack.nTargetID && target->GetPower(ePOINT::HP) > 0) {
        ApplyHit(attack, type, *target);
        victim = attack.hits[static_cast<size_t>(attack.nNextHitIndex)];
        victim.nTargetID = target->_ID;
        victim.eJudge = attack.eJudge;
        victim.eDamage = eDAMAGE::DAMAGE_HP;
        victim.nPoint = target->Points();
    }
    // Hits without a victim count too, so the entry goes away after the planned number. Erasing it
    // ends the life of `attack`; the code below may only use the copy in `victim`.
    if (++attack.nNextHitIndex == attack.nHitCount) {
        hitData_.erase(found);
        directEffects_[eDE_ABSORB_DAMAGE] = 0;
    }
    BroadCastHit(attackKey, type, victim);
}

void EntityArenaPlayer::ApplyHit(const HitData& attack, int32_t type, EntityArenaPlayer& target)
{
    const _TARGET& hit = attack.hits[static_cast<size_t>(attack.nNextHitIndex)];
    const int32_t damage = std::accumulate(hit.nAddDamage.begin(), hit.nAddDamage.end(), hit.nDamage);
    // Skill effects apply once per attack, at the first hit, and not for pets.
    const _TABLE_SKILL* const skill = attack.nNextHitIndex == 0 && type != byPet ? rowOf(attack.nSkillID) : nullptr;
    // Comes before the damage, so that absorption already works for this hit. Additional damage
    // gained here raises the next attack, since the hits of this one are fixed.
    if (skill) AddDirectEffects(*skill, eTARGETTYPE::TARGETTYPE_NONE);
    target.SetPower(ePOINT::HP, target.GetPower(ePOINT::HP) - damage);
    if (target.GetPower(ePOINT::HP) < 1) target.Die(*this);
    if (skill && damage != 0) target.AddDirectEffects(*skill, eTARGETTYPE::TARGETTYPE_ENEMY);

    const auto partOf = [&](float rate) { return static_cast<int32_t>(rate * static_cast<float>(damage) * share); };
    const auto gain = [this](int32_t hp) { SetPower(ePOINT::HP, GetPower(ePOINT::HP) + hp); };
    // The attacker loses a share of the damage dealt: at 2000, 300 damage costs 60 HP.
    gain(-std::max(partOf(target.GetAbility(REFLECTION_DAMAGE, type)), 0));
    if (type != byPet) gain(std::max(partOf(static_cast<float>(directEffects_[eDE_ABSORB_DAMAGE])), 0));
    if (GetAbility(ABSORPTION_HP, type) > 0) gain(std::max(partOf(GetAbility(ABSORPTION_HP, 0)), 0));
    // Checked last, so absorption can save the attacker: with 50 HP, a reflection of 60 leads to
    // 0, and 20 absorbed then leave 20.
    if (GetPower(ePOINT::HP) < 1) Die(target);
}

std::array<int32_t, 50> EntityArenaPlayer::Points() const
{
    std::array<int32_t, 50> points{};
    // The other entries stay 0.
    for (const ePOINT point : {ePOINT::HP, ePOINT::MP}) points[+point] = GetPower(point);
    return points;
}

/// Gives this fighter the additional damage and the life absorption of `skill` for one attack. Uses only the effects for the
/// target type `target` that have no duration.
void EntityArenaPlayer::AddDirectEffects(const _TABLE_SKILL& skill, eTARGETTYPE target)
{
    for (size_t i = 0; i < skill.aura_infos.size(); ++i) {
        const auto& entry = skill.aura_infos[i];
        const _TABLE_AURA* const aura = skill.GetAuraTable(i);
        if (!aura || entry.eUseTarget != target || entry.fTime != 0) continue;
        // Values add up over several auras and calls until Attack() or the last hit clears them.
        if (aura->dwType == addsDamage) directEffects_[eDE_ADDINATIONAL_DAMAGE] += entry.fValue;
        if (aura->dwType == absorbs) directEffects_[eDE_ABSORB_DAMAGE] += entry.fValue;
    }
}

void EntityArenaPlayer::Die(const EntityArenaPlayer& murderer)
{
    // Only announces the death; ApplyHit() has already brought the HP to 0.
    tell(_PACKET_BROADCAST_CREATURE_DIE{.nAttackID = murderer._ID, .nDeadID = _ID});
}

void EntityArenaPlayer::BroadCastHit(int32_t attackKey, int32_t type, const _TARGET& victim)
{
    // These are the attacker's points; those of the target are in `victim`.
    _PACKET_BROADCAST_HIT hit{.nAttackerID = _ID, .nAttackKey = attackKey, .nType = type, .nPoint = Points()};
    hit.Victim[0] = victim;
    tell(hit);
}

// ---- Healing

/// Applies a healing skill: heals immediately and, if the skill is periodic, again at each tick.
void EntityArenaPlayer::HealSkill(const _TABLE_SKILL& skill)
{
    for (size_t i = 0; i < skill.aura_infos.size(); ++i) {
        const size_t kind = HealKind(skill.GetAuraTable(i));
        // An index beyond the array marks an aura that does not heal.
        if (kind >= healEffects_.size()) continue;
        const int32_t value = skill.aura_infos[i].fValue;
        const bool isPeriodic = skill.dwPeriodicType == 1;
        Heal(kind, value, isPeriodic);
        if (!isPeriodic) continue;
        // With an interval of 0, `next` would never pass `until`, and the effect would not end.
        const double every = std::max(skill.dwPeriodicTick, 1), now = Time::game();
        // Replaces a running effect of the same kind. Started at 100 with tick 2 and time 6, it
        // heals at once and then at 102, 104 and 106.
        healEffects_[kind] = {value, now + skill.dwPeriodicTime, now + every, every};
    }
}

void EntityArenaPlayer::RunHealEffects()
{
    for (size_t kind = 0; kind < healEffects_.size(); ++kind) {
        HealEffect& effect = healEffects_[kind];
        if (effect.nValue == 0 || effect.next > Time::game()) continue;
        // At most one tick per call; after a delay, later calls catch up. A tick longer than the
        // whole duration never heals.
        if (effect.next <= effect.until) Heal(kind, effect.nValue, true);
        effect.next += effect.every;
        if (effect.next > effect.until) effect = {};
    }
}

void EntityArenaPlayer::Heal(size_t kind, int32_t value, bool isPeriodic)
{
    const auto [point, amount] = HealingOf(kind, value, info->fAbility);
    const int32_t before = GetPower(point);
    SetPower(point, before + amount);
    // Reports what was really gained: 100 points at 950 of 1000 HP count as 50. At full HP,
    // nothing is sent.
    const int32_t gained = GetPower(point) - before;
    if (gained < 1) return;
    _PACKET_BROADCAST_CREATURE_HEAL heal{.nCreatureID = _ID, .ePoint = point, .nHeal = gained};
    heal.nPoint = Points();
    tell(heal);
    // HP healing is also reported as a hit on the fighter itself, with key 0 because no attack
    // belongs to it.
    if (point == ePOINT::HP)
        BroadCastHit(0, 0,
                     {.nTargetID = _ID,
                      .eJudge = eJUDGE::JUDGE_SUCCESS,
                      .eDamage = isPeriodic ? eDAMAGE::HEAL_HP_DOT : eDAMAGE::HEAL_HP,
                      .nDamage = gained,
                      .nPoint = Points()});
}

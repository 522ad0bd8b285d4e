/*
 * Evaluates the entries of a skill's aura list that act directly. HealKind() turns an aura type
 * into a number on which the healing functions build, while life steal is summed separately.
 */
#include "combat/DirectEffects.h"

#include "tables/rows/SkillRows.h"

bool IsDoneAtOnce(const _TABLE_SKILL::_AURA_INFO& entry)
{
    return entry.eUseTarget == eTARGETTYPE::TARGETTYPE_NONE && entry.fTime == 0;
}

// Types below `heals` wrap to a huge number, so the one comparison with kindsOfHealing excludes
// both sides: 401 gives 0, 404 gives 3, and 400 is far out of range.
size_t HealKind(const _TABLE_AURA* aura) { return aura ? static_cast<size_t>(aura->dwType - heals) : SIZE_MAX; }

bool IsHealSkill(const _TABLE_SKILL* skill)
{
    for (size_t i = 0; skill && i < skill->aura_infos.size(); ++i)
        if (HealKind(skill->GetAuraTable(i)) < kindsOfHealing) return true;
    return false;
}

Healing HealingOf(size_t kind, int32_t value, const std::array<float, +eABILITY::TOTAL_ABILITY>& abilities)
{
    const ePOINT point = kind < 2 ? ePOINT::HP : ePOINT::MP;
    const bool isShare = kind % 2 == 1;
    const float most = abilities[+point]; // the maximum has the ability with the same number
    // With a maximum of 5000, a share of 1500 gives 5000 * 1500 * 0.0001 = 750.
    return {point, isShare ? static_cast<int32_t>(most * static_cast<float>(value) * 0.0001f) : value};
}

bool IsNeeded(const _TABLE_SKILL& skill, int32_t hp, int32_t mp,
              const std::array<float, +eABILITY::TOTAL_ABILITY>& abilities)
{
    for (size_t i = 0; i < skill.aura_infos.size(); ++i) {
        const size_t kind = HealKind(skill.GetAuraTable(i));
        if (kind >= kindsOfHealing) continue;
        const auto [point, amount] = HealingOf(kind, skill.aura_infos[i].fValue, abilities);
        const int32_t now = point == ePOINT::HP ? hp : mp;
        // At 900 of 1000 HP, healing by 100 passes and by 101 does not.
        if (static_cast<float>(now + amount) > abilities[+point]) return false;
    }
    return true;
}

int32_t AbsorbedBy(const _TABLE_SKILL& skill)
{
    int32_t share = 0;
    for (size_t i = 0; i < skill.aura_infos.size(); ++i) {
        const _TABLE_AURA* const aura = skill.GetAuraTable(i);
        // Several such entries add up.
        if (aura && aura->dwType == absorbs && IsDoneAtOnce(skill.aura_infos[i])) share += skill.aura_infos[i].fValue;
    }
    return share;
}

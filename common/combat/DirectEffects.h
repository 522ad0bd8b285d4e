#pragma once

#include "tables/rows/SkillRows.h"

#include <array>

// Direct skill effects, such as healing. They are entries of the skill's aura list, but create no aura.

bool IsDoneAtOnce(const _TABLE_SKILL::_AURA_INFO& entry);

/// Aura types. Healing has four types, `heals` to `heals` + 3: see HealKind.
constexpr int32_t absorbs = 214, addsDamage = 217, heals = 401;
constexpr size_t kindsOfHealing = 4;

/// Returns how an aura heals. 0: HP, 1: HP as a share of the maximum, 2: MP, 3: MP as a share of the maximum; a larger number
/// for any other aura, and for null.
size_t HealKind(const _TABLE_AURA* aura);
/// Whether the skill has an aura of a healing type: see HealKind(). False for null.
bool IsHealSkill(const _TABLE_SKILL* skill);

struct Healing
{
    ePOINT point = ePOINT::HP;
    int32_t amount = 0;
};
/// Returns the nominal amount of HP or MP that an aura restores to a character with these abilities. `kind`: the result of
/// HealKind(); `value`: amount, or share of the maximum in ten-thousandths.
Healing HealingOf(size_t kind, int32_t value, const std::array<float, +eABILITY::TOTAL_ABILITY>& abilities);
/// Whether automatic combat should use the skill. False if a healing effect of the skill (see HealKind()) exceeds the HP or MP
/// that the character lacks; otherwise true.
bool IsNeeded(const _TABLE_SKILL& skill, int32_t hp, int32_t mp,
              const std::array<float, +eABILITY::TOTAL_ABILITY>& abilities);

/// Returns the life steal of a skill: the share of the damage, in ten-thousandths, that the attacker gains as HP.
int32_t AbsorbedBy(const _TABLE_SKILL& skill);

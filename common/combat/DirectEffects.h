#pragma once

#include "tables/rows/SkillRows.h"

#include <array>

// What skills do at once for whoever uses them. It stands among their auras, and no aura comes of it.

bool IsDoneAtOnce(const _TABLE_SKILL::_AURA_INFO& entry);

/// Kinds of auras: that and the next three heal.
constexpr int32_t absorbs = 214, addsDamage = 217, heals = 401;
constexpr size_t kindsOfHealing = 4;

/// HP, HP in ten thousandths, MP, MP in ten thousandths; or none of them.
size_t HealKind(const _TABLE_AURA* aura);
/// It strikes nobody. False for none.
bool IsHealSkill(const _TABLE_SKILL* skill);

struct Healing
{
    ePOINT point = ePOINT::HP;
    int32_t amount = 0;
};
/// Of a kind and its value, for whom has these abilities.
Healing HealingOf(size_t kind, int32_t value, const std::array<float, +eABILITY::TOTAL_ABILITY>& abilities);
/// Who fights by himself heals only when all of it does him good. True for skills that do not heal.
bool IsNeeded(const _TABLE_SKILL& skill, int32_t hp, int32_t mp,
              const std::array<float, +eABILITY::TOTAL_ABILITY>& abilities);

/// The share of the damage, in ten thousandths, that whoever strikes gains as HP.
int32_t AbsorbedBy(const _TABLE_SKILL& skill);

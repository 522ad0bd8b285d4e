#pragma once

#include "engine/Random.h"
#include "net/protocol/Enums.h"

/// From the end of a creature's spell, or the beginning of a plain blow, until it lands: as its movement shows it.
constexpr float secondsOfBlow = 0.4f;

/// Rates are of ten thousand.
inline bool happens(float rate) { return Random::range(1, 10'000) <= static_cast<int32_t>(rate); }

/// Whether an attack hits, and whether it is critical then. Each rate is the attacker's less what the victim has against it.
inline eJUDGE JudgeAttack(float hitRate, float criticalRate)
{
    if (!happens(hitRate)) return eJUDGE::JUDGE_MISS;
    return happens(criticalRate) ? eJUDGE::JUDGE_CRITICAL : eJUDGE::JUDGE_SUCCESS;
}

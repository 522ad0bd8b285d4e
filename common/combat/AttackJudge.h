#pragma once

#include "engine/Random.h"
#include "net/protocol/Enums.h"

/// Seconds until a creature's attack hits, from the end of the cast, or from the start of an attack without a cast.
constexpr float secondsOfBlow = 0.4f;

/// Returns true with a probability of `rate` in 9,999.
inline bool happens(float rate) { return Random::range(1, 10'000) <= static_cast<int32_t>(rate); }

/// Decides between miss, hit and critical hit. Each rate is the attacker's value minus the target's resistance.
inline eJUDGE JudgeAttack(float hitRate, float criticalRate)
{
    if (!happens(hitRate)) return eJUDGE::JUDGE_MISS;
    return happens(criticalRate) ? eJUDGE::JUDGE_CRITICAL : eJUDGE::JUDGE_SUCCESS;
}

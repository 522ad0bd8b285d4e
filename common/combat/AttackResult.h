#pragma once

#include "net/protocol/Enums.h"

/// Result of an attack for one target.
struct AttackResult
{
    int32_t nAttackID = 0, nTargetID = 0; // entities
    int32_t nAni = 0;                     // animation
    int32_t nSkillID = 0;                 // 0: basic attack
    eJUDGE eJudge = eJUDGE::JUDGE_MISS;
    int32_t nHit = 1;
    int32_t nDamage = 0;
    int32_t targetHP = 0; // remaining HP
};

#pragma once

#include "net/protocol/Enums.h"

/// What an attack did to one of its targets.
struct AttackResult
{
    int32_t nAttackID = 0, nTargetID = 0; // the entities
    int32_t nAni = 0;                     // the movement
    int32_t nSkillID = 0;                 // 0: a plain attack
    eJUDGE eJudge = eJUDGE::JUDGE_MISS;
    int32_t nHit = 1;
    int32_t nDamage = 0;
    int32_t targetHP = 0; // that are left
};

#pragma once

// Properties of creatures by grade, shared by client and service.

#include "net/protocol/Enums.h"

/// Whether a monster of this grade is a boss.
constexpr bool isBoss(int32_t grade) { return grade >= +eNPC_GRADE::eNPC_GRADE_FIELD_BOSS; }

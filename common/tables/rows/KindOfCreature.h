#pragma once

// What creatures of several grades have in common, for the client and the service.

#include "net/protocol/Enums.h"

/// Of the field or of a dungeon.
constexpr bool isBoss(int32_t grade) { return grade >= +eNPC_GRADE::eNPC_GRADE_FIELD_BOSS; }

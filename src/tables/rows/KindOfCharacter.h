#pragma once

#include "tables/rows/Row.h"

struct _CREATURE_PC;

// Rewards that suit the character who gets them: each list has an entry for each gender, faction and class.

/// The entry for the player's own character; 0 when there is none.
int32_t itemForPlayer(const Entries<int32_t, 24>& items);
int32_t itemFor(const _CREATURE_PC& character, const Entries<int32_t, 24>& items);

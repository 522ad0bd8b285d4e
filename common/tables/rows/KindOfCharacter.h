#pragma once

#include "tables/rows/Row.h"

struct _CREATURE_PC;
struct _USER_DATA;

// Return the reward item for a character. The list has an item for each of the six classes: first for men of order,
// then for men of chaos, women of order, and women of chaos.

int32_t itemFor(const _CREATURE_PC& character, const Entries<int32_t, 24>& items);
int32_t itemFor(const _USER_DATA& player, const Entries<int32_t, 24>& items);

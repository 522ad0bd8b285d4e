#pragma once

#include "tables/rows/AbilityInfo.h"

struct _USER_DATA;

namespace server
{
class Player;

/// Adds missing entries to the character's item book (equipment sets) and costume book.
void addMissingSets(Player& player);
/// Marks pieces of equipment sets as collected if the inventory contains them.
void collectSets(Player& player);
/// Returns the abilities from the costume book.
_ABILITY_INFO abilitiesOfCostumes(const _USER_DATA& record);
} // namespace server

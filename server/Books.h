#pragma once

#include "tables/rows/AbilityInfo.h"

struct _USER_DATA;

namespace server
{
class Player;

/// Adds missing equipment sets and costumes to the character's books.
void addMissingSets(Player& player);
/// Registers new items of the inventory in the equipment sets that they belong to.
void collectSets(Player& player);
/// Returns the abilities from the costume book.
_ABILITY_INFO abilitiesOfCostumes(const _USER_DATA& record);
} // namespace server

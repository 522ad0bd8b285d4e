#pragma once

#include "tables/rows/AbilityInfo.h"

struct _USER_DATA;

namespace server
{
class Player;

/// Clients never add a set of equipment or a costume to the books of a character: all that there are have to be in them
/// from the start.
void addMissingSets(Player& player);
/// What has come into the bag counts for the sets that it belongs to.
void collectSets(Player& player);
/// What a player has of the costumes in his book.
_ABILITY_INFO abilitiesOfCostumes(const _USER_DATA& record);
} // namespace server

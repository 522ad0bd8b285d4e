#pragma once

#include "tables/rows/AbilityInfo.h"

struct _USER_DATA;

namespace server
{
class Player;

/// Clients never add a monster to the books of a character: all that there are have to be in them from the start.
void addMissingMonsters(Player& player);
/// He has defeated one of them.
void countForBook(Player& player, int32_t monster);
/// What a player has of the monsters in his books.
_ABILITY_INFO abilitiesOfMonsters(const _USER_DATA& record);
} // namespace server

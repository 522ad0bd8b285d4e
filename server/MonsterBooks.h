#pragma once

#include "tables/rows/AbilityInfo.h"

struct _USER_DATA;

namespace server
{
class Player;

/// Adds missing monsters to the character's monster books, and unlocks the rewards for reached levels.
void addMissingMonsters(Player& player);
/// Counts a killed monster in the player's monster books.
void countForBook(Player& player, int32_t monster);
/// Returns the abilities from the monster books.
_ABILITY_INFO abilitiesOfMonsters(const _USER_DATA& record);
} // namespace server

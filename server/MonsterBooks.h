#pragma once

#include "tables/rows/AbilityInfo.h"

struct _USER_DATA;

namespace server
{
class Player;

/// Adds all monsters to the character's books.
void addMissingMonsters(Player& player);
/// Counts a killed monster for the books.
void countForBook(Player& player, int32_t monster);
/// Returns the abilities from the monster books.
_ABILITY_INFO abilitiesOfMonsters(const _USER_DATA& record);
} // namespace server

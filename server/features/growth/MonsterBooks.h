#pragma once

#include "tables/rows/AbilityInfo.h"

class TableManager;
struct _MONSTER_BOOK;
struct _USER_DATA;

namespace server
{
class Player;

/// Adds missing monsters to the character's monster books, and unlocks the rewards for reached levels.
void addMissingMonsters(Player& player);
/// Unlocks the rewards of a monster book area, depending on the total level of its monsters.
void openRewards(TableManager& tables, _MONSTER_BOOK& area);
/// Counts a killed monster in the player's monster books.
void countForBook(Player& player, int32_t monster);
/// Returns the sum of the abilities that the monster books give the player.
_ABILITY_INFO abilitiesOfMonsters(const _USER_DATA& record);
} // namespace server

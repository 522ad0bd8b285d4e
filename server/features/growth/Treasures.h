#pragma once

#include "net/protocol/records/User.h"
#include "tables/rows/AbilityInfo.h"

struct _TABLE_GIBO;

namespace server
{
class Player;

/// Adds missing treasures (gibo) to the player's record, and unlocks those for the player's level.
void addMissingTreasures(Player& player);
/// Sets the stage of a treasure, with its abilities from the tables.
void setStage(_GIBO_DATA& treasure, const _TABLE_GIBO& row);
/// Returns the player's treasure of this type. Types start at 1.
_GIBO_DATA& treasureOf(Player& player, int32_t type);
/// Sets four treasures of a sample character to different states, and gives materials to improve treasures.
void fillTreasures(Player& player);
/// Returns the abilities of the treasure in use.
_ABILITY_INFO abilitiesOfTreasures(const Player& player);
/// Returns the player's active experience stone, or null if none is active.
_ITEM_DATA* gatheringStone(Player& player);
/// Adds experience from a fight to the player's active experience stone. Returns the stone, or null if none is active.
const _ITEM_DATA* gatherExperience(Player& player, int32_t amount);
} // namespace server

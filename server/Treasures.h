#pragma once

#include "net/protocol/records/User.h"
#include "tables/rows/AbilityInfo.h"

namespace server
{
class Player;

/// Adds missing treasures (gibo) to the player's record, and unlocks those for the player's level.
void addMissingTreasures(Player& player);
/// Returns the treasure of this type, from 1 on.
_GIBO_DATA& treasureOf(Player& player, int32_t type);
/// Gives a sample character four treasures in different states, and materials to improve them.
void fillTreasures(Player& player);
/// Returns the abilities of the treasure in use.
_ABILITY_INFO abilitiesOfTreasures(const Player& player);
/// Adds experience from a fight to the stone that collects it. Returns the stone, or null without one.
const _ITEM_DATA* gatherExperience(Player& player, int32_t amount);
} // namespace server

#pragma once

#include "net/protocol/records/User.h"
#include "tables/rows/AbilityInfo.h"

namespace server
{
class Player;

/// Clients never add a treasure to those of a character: all have to be in its record from the start. It owns the first
/// of them, and the next with every fifth level from 10 on. Nobody can have the last one yet.
void addMissingTreasures(Player& player);
/// That of a type, from 1 on.
_GIBO_DATA& treasureOf(Player& player, int32_t type);
/// For samples: four of them in different states, and what improves them.
void fillTreasures(Player& player);
/// What a player has of the treasure that he uses.
_ABILITY_INFO abilitiesOfTreasures(const Player& player);
/// The stone that gathers experience has got some of a fight; null when there is none.
const _ITEM_DATA* gatherExperience(Player& player, int32_t amount);
} // namespace server

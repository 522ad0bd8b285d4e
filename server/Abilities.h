#pragma once

// What a character can do, by where it comes from. The client adds it up in the same way, and tells what another item
// would change.

#include "tables/rows/AbilityInfo.h"

struct _DECK_DATA;
struct _PACKET_RESPONSE_ABILITY_INFO;

namespace server
{
class Player;

_PACKET_RESPONSE_ABILITY_INFO abilitySources(const Player& player);
/// All of them together, with the equipment of the present preset or of another.
_ABILITY_INFO abilitiesOf(const Player& player);
_ABILITY_INFO abilitiesOf(const Player& player, const _DECK_DATA& preset);
} // namespace server

#pragma once

namespace server
{
class Player;

/// Warns the other players in the zone if this player is a murderer. Ends the warning if the player has left the zone.
void announceKiller(Player& player);
} // namespace server

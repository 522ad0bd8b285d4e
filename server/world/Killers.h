#pragma once

namespace server
{
class Player;

/// Warns the other players in `player.zone()` if this player is a murderer. Ends the warning if the player has left.
void announceKiller(Player& player);
} // namespace server

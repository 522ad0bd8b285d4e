#pragma once

namespace server
{
class Player;

/// Warns the other players in the same zone and channel if this player is a murderer. Ends the warning if the player has
/// left.
void announceKiller(Player& player);
} // namespace server

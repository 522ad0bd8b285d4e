#pragma once

namespace server
{
class Player;

/// Notifies all players in the zone that a player with a murderer's status has come or gone.
void announceKiller(Player& player);
} // namespace server

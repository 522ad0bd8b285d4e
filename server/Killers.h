#pragma once

namespace server
{
class Player;

/// Notifies all players in the zone that a murderer has come or gone.
void announceKiller(Player& player);
} // namespace server

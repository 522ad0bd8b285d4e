#pragma once

namespace server
{
class Player;

/// If the player is a murderer, notifies the others in the zone that the murderer is there, or has gone.
void announceKiller(Player& player);
} // namespace server

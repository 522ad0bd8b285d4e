#pragma once

namespace server
{
class Player;

/// Ends pet adventures whose time is over, and notifies the player. Call continuously.
void bringPetsBack(Player& player);
} // namespace server

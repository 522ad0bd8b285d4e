#pragma once

namespace server
{
class Player;

/// Those whose time is up wait with what they have found, and the player hears of it. To be called all the time.
void bringPetsBack(Player& player);
} // namespace server

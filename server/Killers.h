#pragma once

namespace server
{
class Player;

/// The others in his zone hear of a player whom they should beware of: he has come, or has gone.
void announceKiller(Player& player);
} // namespace server

#pragma once

namespace server
{
class Player;

/// Warns the other players in the zone of a murderer, or ends the warning when the murderer leaves.
void announceKiller(Player& player);
} // namespace server

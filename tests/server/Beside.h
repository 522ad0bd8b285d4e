#pragma once

#include "server/player/Player.h"
#include "server/world/Zone.h"

namespace server
{
/// Moves `player` to the position of the creature or player with the sequence id `opponent`. Does nothing if it is dead or
/// gone.
inline void goBeside(Player& player, int32_t opponent)
{
    if (const auto found = player.zone().findOpponent(opponent)) player.record.Pos.vPos = found->position;
}
} // namespace server

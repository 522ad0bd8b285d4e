#pragma once

#include "server/Player.h"
#include "server/Zone.h"

namespace server
{
/// Moves the player to the opponent, within reach of attacks.
inline void goBeside(Player& player, int32_t opponent)
{
    if (const auto found = player.zone().findOpponent(opponent)) player.record.Pos.vPos = found->position;
}
} // namespace server

#pragma once

#include "server/Player.h"
#include "server/Zone.h"

namespace server
{
/// He has gone there to strike.
inline void goBeside(Player& player, int32_t opponent)
{
    if (const auto found = player.zone().findOpponent(opponent)) player.record.Pos.vPos = found->position;
}
} // namespace server

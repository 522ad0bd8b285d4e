// Sweeps of the Three-Bell Tower.

#include "server/Tower.h"
#include "net/protocol/packets/Player.h"
#include "server/Answer.h"

using namespace server;

ANSWER(_PACKET_REQUEST_DUNGEON_AUTO, _PACKET_RESPONSE_DUNGEON_AUTO)
{
    // The sweep comes first, so that the dungeon data copied below already includes its effects.
    reply.RewardData = Tower(player).sweep();
    reply.DungeonData = player.record.DungeonData;
}

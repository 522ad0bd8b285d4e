// Sweeps of the Three-Bell Tower.

#include "net/protocol/packets/Player.h"
#include "server/net/Answer.h"
#include "server/world/Tower.h"

using namespace server;

ANSWER(_PACKET_REQUEST_DUNGEON_AUTO, _PACKET_RESPONSE_DUNGEON_AUTO)
{
    reply.RewardData = Tower(player).sweep();
    // Copied after sweep(), because that raises the clear counts of the tower records in
    // DungeonData.
    reply.DungeonData = player.record.DungeonData;
}

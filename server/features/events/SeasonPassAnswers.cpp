// Rewards of the season pass.

#include "net/protocol/packets/Events.h"
#include "server/features/events/SeasonPass.h"
#include "server/net/Answer.h"

using namespace server;

ANSWER(_PACKET_REQUEST_SEASON_PASS_REWARD, _PACKET_RESPONSE_SEASON_PASS_REWARD)
{
    // The request has a step number for the free reward at index 0 and for the premium one at
    // index 1. `premium` therefore also serves as the index into request and reply.
    const bool premium = request.nSeasonPass[1] != 0;
    demand(!premium || request.nSeasonPass[0] == 0); // one at a time
    reply.RewardData[premium] = SeasonPass(player).take(request.nSeasonPass[premium], premium);
    reply.nNormalReward = player.record.SeasonPass.nNormalReward;
    reply.nPremiumReward = player.record.SeasonPass.nPremiumReward;
    reply.nPoint = player.record.nPoint;
}

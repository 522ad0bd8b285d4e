// Requests for the rewards of achievements, and for the daily one of their grade.

#include "net/protocol/packets/Events.h"
#include "server/features/growth/Achievements.h"
#include "server/features/quests/Quests.h"
#include "server/net/Answer.h"

using namespace server;

// Reports the state after the claim: reward() runs first, so the points and the grade read below
// include whatever it changed.
ANSWER(_PACKET_REQUEST_ACHIEVE_REWARD, _PACKET_RESPONSE_ACHIEVE_REWARD)
{
    reply.NextAchieveData = Achievements(player).reward(request.nAchieveID);
    reply.nAchieveID = request.nAchieveID;
    reply.nAchievePoint = player.point(ePOINT::ACHIEVEPOINT);
    reply.nAchieveGrade = player.point(ePOINT::ACHIEVEGRADE);
    // Comes last because a Refusal from reward() leaves the handler earlier. A refused claim
    // therefore does not count for quests.
    Quests(player).count(eQUESTTRIGGER::QUESTTRIGGER_ACHIEVEMENT_REWARD, 0);
}

ANSWER(_PACKET_REQUEST_ACHIEVE_DAILY, _PACKET_RESPONSE_ACHIEVE_DAILY)
{
    reply.DateTime = Achievements(player).rewardDaily();
    Quests(player).count(eQUESTTRIGGER::QUESTTRIGGER_ACHIEVEMENT_REWARD, 0);
}

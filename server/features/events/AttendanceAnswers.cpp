// Requests for attendance rewards: daily visits, playing time, offline time.

#include "net/protocol/packets/Events.h"
#include "net/protocol/packets/Upgrades.h"
#include "server/features/events/Attendance.h"
#include "server/net/Answer.h"

using namespace server;

ANSWER(_PACKET_REQUEST_ATTEND_REWARD, _PACKET_RESPONSE_ATTEND_REWARD)
{
    reply.nAttendID = request.nAttendID;
    Attendance(player).reward(request.nAttendID);
}

// The reply reads the rest points after restReward() has run, so clients get the balance as that
// call leaves it. Any nonzero nDoubleChance is passed on as true.
ANSWER(_PACKET_REQUEST_RESTTIME_REWARD, _PACKET_RESPONSE_RESTTIME_REWARD)
{
    Attendance(player).restReward(request.nAttendID, request.nDoubleChance != 0);
    reply.nRestPoint = player.point(ePOINT::RESTTIME);
}

// Events, and what they give.

#include "server/Events.h"
#include "net/protocol/packets/Events.h"
#include "server/Answer.h"

using namespace server;

// Works through a short-lived Events for the player, whose reward() also supplies the data of the
// next event.
ANSWER(_PACKET_REQUEST_EVENT_REWARD, _PACKET_RESPONSE_EVENT_REWARD)
{
    reply.nEventID = request.nEventID;
    reply.NextEventData = Events(player).reward(request.nEventID);
}

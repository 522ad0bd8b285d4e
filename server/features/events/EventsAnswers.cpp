// Events and their rewards.

#include "net/protocol/packets/Events.h"
#include "server/features/events/Events.h"
#include "server/net/Answer.h"

using namespace server;

ANSWER(_PACKET_REQUEST_EVENT_REWARD, _PACKET_RESPONSE_EVENT_REWARD)
{
    reply.nEventID = request.nEventID;
    // If no step follows, NextEventData is an empty event with id 0.
    reply.NextEventData = Events(player).reward(request.nEventID);
}

/// Returns the bonus event. There is always one, which lasts for the day.
WEB_ANSWER(bonusevent)
{
    const DateTime today = service.now().date();
    // Puts the date in one decimal number: 5 March 2024 gives 20,240,000 + 300 + 5 = 20240305.
    const int32_t date = today.year() * 10'000 + today.month() * 100 + today.day();
    // Start and end are the same day, and the times run from 0:00:00 to 23:59:59, so each request
    // describes the current day of the server's clock. Only the drop bonus is above zero.
    const Json bonus = Json::object({{"startdate", date},
                                     {"starttime", 0},
                                     {"enddate", date},
                                     {"endtime", 235'959},
                                     {"exp", 0},
                                     {"gold", 0},
                                     {"drop", Events::moreDrops},
                                     {"minlevel", 1},
                                     {"maxlevel", 99}});
    Json all = Json::array();
    all.add(bonus);
    reply.set("data", Json::object({{"bonusevent", all}}));
}

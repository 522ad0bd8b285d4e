#pragma once

#include "../engine/TemporaryFolder.h"
#include "engine/Time.h"
#include "PlainClient.h"

namespace server
{
/// Fixture with two players of level 30.
class LinAndMei : public testing::Test
{
protected:
    const TemporaryFolder folder;
    GameService service{{.data = folder.path}};
    PlainClient linsClient{service}, meisClient{service};
    Player &lin = linsClient.enter("Lin"), &mei = meisClient.enter("Mei");

    LinAndMei()
    {
        Time::setFrameStep(0.1);
        for (Player* player : {&lin, &mei}) player->point(ePOINT::LEVEL) = 30;
    }
    void run(double seconds)
    {
        for (double end = Time::real() + seconds; Time::real() < end;) {
            Time::advance(0.1);
            service.update();
        }
    }
    /// Enters a zone. Returns 1, or the error code if the client's player may not enter.
    static int32_t enter(PlainClient& client, int32_t zone)
    {
        const int32_t code =
            client.ask<_PACKET_RESPONSE_CHANGE_ZONE>(_PACKET_REQUEST_CHANGE_ZONE{.nZoneID = zone})->nReturnCode;
        if (code == 1) client.send(_PACKET_REQUEST_JOIN_ZONE{.nZoneID = zone});
        return code;
    }
};
} // namespace server

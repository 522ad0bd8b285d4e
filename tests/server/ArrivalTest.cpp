/*
 * Checks where new players appear: three clients enter one service in turn, and each arrival is
 * compared with the places of those before it.
 */
#include "../engine/TemporaryFolder.h"
#include "PlainClient.h"

using namespace server;

/// Their figures would look like one.
TEST(ArrivalTest, NewcomersStandBesideEachOther)
{
    const TemporaryFolder folder;
    GameService service({.data = folder.path});
    PlainClient first(service), second(service), third(service);
    std::vector<_VECTOR3> places;
    for (const auto& [client, name] :
         {std::pair(&first, "Heron"), std::pair(&second, "Egret"), std::pair(&third, "Crane")})
    {
        client->play(name, name);
        const _MOVE move = client->ask<_PACKET_RESPONSE_MYPC_INFO>(_PACKET_REQUEST_MYPC_INFO{})->CreaturePC.Move;
        // The first newcomer has nobody to compare with. Height is left out of the distance.
        for (const _VECTOR3& other : places)
            EXPECT_GT(std::hypot(move.vFrom.x - other.x, move.vFrom.z - other.z), 0.9f) << name;
        places.push_back(move.vFrom);
    }
}

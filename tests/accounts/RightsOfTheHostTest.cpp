/*
 * Checks what a player on another computer may do compared with one on the host's. Both clients
 * send the same kinds of request, and the fixture's isFromHere flag tells the server which is
 * which. For zones the result also depends on Mei's position and on the zone she came from, so the
 * steps of that test build on each other.
 */
#include "../SampleIds.h"
#include "../server/LinAndMei.h"
#include "net/protocol/packets/System.h"
#include "server/GameService.h"

namespace server
{
namespace
{
/// Lin connects from the host's computer, and Mei from another one.
class RightsOfTheHostTest : public LinAndMei
{
protected:
    RightsOfTheHostTest() { meisClient.isFromHere = false; }

    static int32_t command(PlainClient& client, std::string_view text)
    {
        return client.ask<_PACKET_RESPONSE_COMMAND>(_PACKET_REQUEST_COMMAND{.szCommand = text})->nReturnCode;
    }
    // The move begins and ends at the same point, so Mei is placed there without a path.
    void walkTo(float x, float z)
    {
        const _VECTOR3 place{x, 0, z};
        run(30);
        meisClient.send(
            _PACKET_REQUEST_PLAYER_MOVE{.Move = {.nZone = mei.record.Pos.nZone, .vFrom = place, .vTo = place}});
    }
};
} // namespace

TEST_F(RightsOfTheHostTest, OnlyTheHostUsesCommandsByDefault)
{
    using enum GameService::Options::Commands;
    const DateTime before = service.now();
    EXPECT_EQ(command(linsClient, "gold 77"), 1);
    for (const char* text : {"gold 77", "time 20300101000000", "warp 102"})
        EXPECT_EQ(command(meisClient, text), ErrorCode::ERROR_ONLY_HOST) << text;
    // A refused command must also have no effect: the clock would otherwise have jumped to 2030.
    EXPECT_NE(mei.point(ePOINT::GOLD), 77);
    EXPECT_LT(service.now() - before, TimeSpan::hours(1));
    service.options.commands = ForAll;
    EXPECT_EQ(command(meisClient, "gold 77"), 1);
    service.options.commands = ForNobody;
    EXPECT_EQ(command(linsClient, "gold 78"), ErrorCode::ERROR_ONLY_HOST);
}

TEST_F(RightsOfTheHostTest, OtherPlayersReachFieldsOnlyThroughGates)
{
    EXPECT_EQ(enter(linsClient, forest), 1);
    EXPECT_EQ(enter(meisClient, forest), ErrorCode::ERROR_ONLY_HOST);
    EXPECT_EQ(enter(meisClient, village), 1) << "entering the current zone again is allowed";
    walkTo(100, 186); // two metres before the gate
    EXPECT_EQ(enter(meisClient, forest), 1);

    walkTo(60, 100);
    EXPECT_EQ(enter(meisClient, valley), 1) << "this dungeon is entered from a window";
    walkTo(60, 100);
    // Mei came to the valley from the forest, so the village does not count as the way back.
    EXPECT_EQ(enter(meisClient, village), ErrorCode::ERROR_ONLY_HOST);
    EXPECT_EQ(enter(meisClient, forest), 1) << "the way back is allowed";
    EXPECT_EQ(mei.record.Pos.vPos.x, 60);
}
} // namespace server

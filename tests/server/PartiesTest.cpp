/*
 * Checks how long a party keeps the place of a player who has left, and when the lead passes to
 * another. Time runs in steps of a tenth of a second, so hours pass quickly.
 */
#include "LinAndMei.h"
#include "net/protocol/packets/Party.h"
#include "net/protocol/packets/World.h"

namespace server
{
using PartiesTest = LinAndMei;

TEST_F(PartiesTest, WhoHasGoneHomeKeepsNoPlace)
{
    service.parties.join(service.parties.create(mei, 0), lin);
    service.disconnect(meisClient.connection);
    // The place is kept after 50 minutes and gone after 61.
    run(50 * 60);
    EXPECT_TRUE(service.parties.of(mei)) << "he may have lunch";
    run(11 * 60);
    EXPECT_FALSE(service.parties.of(mei));
    EXPECT_TRUE(service.parties.isFree(lin));
    EXPECT_EQ(service.parties.of(lin)->leader(), lin.record.dwPlayerID);
}

TEST_F(PartiesTest, NobodyLosesTheLeadWithoutBeingAsked)
{
    constexpr int32_t court = 301;
    service.parties.join(service.parties.create(lin, 0), mei);
    const auto leader = [&] { return service.parties.of(lin)->leader(); };
    // Counts only the requests among the client's packets since it last sent something.
    const auto questions = [](const PlainClient& client) {
        return std::ranges::count_if(client.all<_PACKET_BROADCAST_PARTY_LEADER_ENTRUST>(), [](const auto& news) {
            return news->Entrust.eState == eEntrustState::eENTRUST_REQUEST;
        });
    };
    meisClient.send(_PACKET_REQUEST_PARTY_LEADER_ENTRUST{});
    EXPECT_EQ(questions(linsClient), 1);
    service.disconnect(linsClient.connection);
    run(8);
    PlainClient linsNext(service);
    linsNext.enter("Lin");
    EXPECT_EQ(questions(linsNext), 1) << "his client has forgotten it";
    linsNext.send(_PACKET_REQUEST_ENTRUST_REPLY{.nReply = 0});
    // Lin has said no, so the lead stays with him.
    run(301);
    EXPECT_EQ(leader(), lin.record.dwPlayerID);

    // He hunts all night.
    lin.changeZone(court);
    meisClient.send(_PACKET_REQUEST_PARTY_LEADER_ENTRUST{});
    // This time he does not answer: he still leads after 25 minutes, but no longer after 40.
    run(25 * 60);
    EXPECT_EQ(leader(), lin.record.dwPlayerID);
    run(15 * 60);
    EXPECT_EQ(leader(), mei.record.dwPlayerID);
}
} // namespace server

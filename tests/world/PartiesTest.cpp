/*
 * Checks the server's party rules: how long absent members keep their place, which channel members
 * meet in, what they learn about each other, and how leadership passes on. Lin and Mei act through
 * plain clients without a game window, and `run` lets the server's time pass, so that an hour
 * takes no hour. Tests change the party through the service or by packets, and read the result
 * from the party itself or from the packets that the other members get. Members appear in these
 * packets in the order in which they joined, with the creator at index 0.
 */
#include "server/world/Parties.h"
#include "../server/LinAndMei.h"
#include "net/protocol/packets/Party.h"
#include "net/protocol/packets/World.h"

namespace server
{
using PartiesTest = LinAndMei;

TEST_F(PartiesTest, RemovesMembersThatAreOfflineForAnHour)
{
    service.parties->join(service.parties->create(mei, 0), lin);
    service.disconnect(meisClient.connection);
    run(50 * 60);
    EXPECT_TRUE(service.parties->of(mei)) << "members keep their place for an hour";
    // The absence now adds up to 61 minutes. Mei led the party, so her removal also has to make
    // Lin the leader.
    run(11 * 60);
    EXPECT_FALSE(service.parties->of(mei));
    // Lin counts as free although the party still exists, because nobody else is in it.
    EXPECT_TRUE(service.parties->isFree(lin));
    EXPECT_EQ(service.parties->of(lin)->leader(), lin.record.dwPlayerID);
}

TEST_F(PartiesTest, ReturningMemberJoinsTheChannelOfTheParty)
{
    service.parties->join(service.parties->create(lin, 0), mei);
    // The channel is only chosen by the first packet. The second one enters the zone again, as a
    // client does after such a change.
    const auto go = [](PlainClient& client, int32_t channel) {
        client.send(_PACKET_REQUEST_CHANGE_CHANNEL{.nChannelID = channel});
        client.send(_PACKET_REQUEST_JOIN_ZONE{});
    };
    const auto comesBack = [&](Player& player, const char* name) {
        // This client lives only until the function returns. The member is therefore offline again
        // when Lin comes back later.
        PlainClient next(service);
        next.enter(name);
        return player.channel;
    };
    go(linsClient, 2);
    service.disconnect(meisClient.connection);
    run(70);
    // Drops older updates, so that the news below stems from Mei's return.
    linsClient.received.clear();
    EXPECT_EQ(comesBack(mei, "Mei"), 2);
    const auto news = linsClient.all<_PACKET_BROADCAST_PARTY_UPDATE>();
    ASSERT_FALSE(news.empty());
    EXPECT_EQ(news.back()->PartyInfo.PartyMember[1].PCInfo.nChannelID, 2) << "the party window shows the channel";

    service.disconnect(linsClient.connection);
    run(70);
    EXPECT_EQ(comesBack(lin, "Lin"), 1) << "no member is online";
}

TEST_F(PartiesTest, MembersSeeTheChannelInWhichTheyMeet)
{
    constexpr int32_t forest = 102;
    Party& party = service.parties->create(lin, 0);
    service.parties->join(party, mei);
    party.zone = forest;
    meisClient.send(_PACKET_REQUEST_CHANGE_CHANNEL{.nChannelID = 2});
    mei.changeZone(forest);
    // Cleared after Mei's own move, so the update below can only come from Lin's arrival. He never
    // chose channel 2 himself and is led there by the party.
    meisClient.received.clear();
    lin.changeZone(forest);
    EXPECT_EQ(lin.channel, 2);
    const auto news = meisClient.all<_PACKET_BROADCAST_PARTY_UPDATE>();
    ASSERT_FALSE(news.empty());
    EXPECT_EQ(news.back()->PartyInfo.PartyMember[0].PCInfo.nChannelID, 2);
}

TEST_F(PartiesTest, MembersSeeHealthButNoCurrencies)
{
    // A balance other than 0 is needed, since the zeros expected below would otherwise prove
    // nothing.
    mei.point(ePOINT::GOLD) = 7777;
    service.parties->join(service.parties->create(lin, 0), mei);
    run(2);
    // Used for both kinds of packet, as the full party update and the smaller member update each
    // carry the points.
    const auto check = [&](const std::array<int32_t, +ePOINT::TOTAL_POINT>& points) {
        EXPECT_EQ(points[+ePOINT::HP], mei.point(ePOINT::HP));
        for (const ePOINT point : {ePOINT::GOLD, ePOINT::RUBY, ePOINT::CASH}) EXPECT_EQ(points[+point], 0);
    };
    const auto parties = linsClient.all<_PACKET_BROADCAST_PARTY_UPDATE>();
    ASSERT_FALSE(parties.empty());
    check(parties.back()->PartyInfo.PartyMember[1].PCInfo.nPoint);
    const auto updates = linsClient.all<_PACKET_BROADCAST_PARTYMEMBER_UPDATE>();
    const auto meis =
        std::ranges::find(updates, mei.record.dwPlayerID, [](const auto& each) { return each->dwPlayerID; });
    ASSERT_NE(meis, updates.end());
    check((*meis)->nPoint);
}

TEST_F(PartiesTest, RequestToLeadEndsWithAChangeOfLeader)
{
    PlainClient gaosClient(service);
    Player& gao = gaosClient.enter("Gao");
    Party& party = service.parties->create(lin, 0);
    for (Player* each : {&mei, &gao}) service.parties->join(party, *each);
    const auto asks = [](PlainClient& client) {
        return client.ask<_PACKET_RESPONSE_PARTY_LEADER_ENTRUST>(_PACKET_REQUEST_PARTY_LEADER_ENTRUST{})->nReturnCode;
    };
    EXPECT_EQ(asks(meisClient), 1);
    // Lin hands the party to Gao and leaves, while Mei's request to him is still open.
    linsClient.send(_PACKET_REQUEST_PARTY_LEADER{.nPartyID = party.id, .dwPlayerID = gao.record.dwPlayerID});
    linsClient.send(_PACKET_REQUEST_PARTY_EXIT{.nPartyID = party.id, .dwPlayerID = lin.record.dwPlayerID});
    // Gives the old request a little over five minutes in which it could still take effect. Gao
    // has to remain the leader.
    run(301);
    EXPECT_EQ(party.leader(), gao.record.dwPlayerID);

    // The request is made while the leader is disconnected for a moment.
    service.disconnect(gaosClient.connection);
    run(3);
    EXPECT_EQ(asks(meisClient), 1);
    EXPECT_EQ(party.leader(), gao.record.dwPlayerID);
    PlainClient gaosNext(service);
    gaosNext.enter("Gao");
    const auto news = gaosNext.all<_PACKET_BROADCAST_PARTY_LEADER_ENTRUST>();
    // The question could not reach Gao while he was away, so it has to be delivered once when he
    // returns.
    ASSERT_EQ(news.size(), 1u);
    EXPECT_EQ(news[0]->Entrust.dwRequestorID, mei.record.dwPlayerID);
    gaosNext.send(_PACKET_REQUEST_ENTRUST_REPLY{.nReply = 1});
    EXPECT_EQ(party.leader(), mei.record.dwPlayerID);
}

TEST_F(PartiesTest, LeaderIsAskedBeforeAnotherMemberLeads)
{
    constexpr int32_t court = 301;
    service.parties->join(service.parties->create(lin, 0), mei);
    const auto leader = [&] { return service.parties->of(lin)->leader(); };
    const auto questions = [](const PlainClient& client) {
        return std::ranges::count_if(client.all<_PACKET_BROADCAST_PARTY_LEADER_ENTRUST>(), [](const auto& news) {
            // The packet also has other states, and only requests count as questions to the
            // leader.
            return news->Entrust.eState == eEntrustState::eENTRUST_REQUEST;
        });
    };
    meisClient.send(_PACKET_REQUEST_PARTY_LEADER_ENTRUST{});
    EXPECT_EQ(questions(linsClient), 1);
    service.disconnect(linsClient.connection);
    run(8);
    PlainClient linsNext(service);
    linsNext.enter("Lin");
    EXPECT_EQ(questions(linsNext), 1) << "sent again, as the client has restarted";
    // A reply of 0 refuses and 1 accepts. After a refusal, waiting must not hand over the party
    // either.
    linsNext.send(_PACKET_REQUEST_ENTRUST_REPLY{.nReply = 0});
    run(301);
    EXPECT_EQ(leader(), lin.record.dwPlayerID);

    // The leader is in a dungeon for a long time.
    lin.changeZone(court);
    meisClient.send(_PACKET_REQUEST_PARTY_LEADER_ENTRUST{});
    run(25 * 60);
    EXPECT_EQ(leader(), lin.record.dwPlayerID);
    // After 25 minutes without a reply Lin still leads, but after 40 minutes in total the party
    // must have passed to Mei.
    run(15 * 60);
    EXPECT_EQ(leader(), mei.record.dwPlayerID);
}
} // namespace server

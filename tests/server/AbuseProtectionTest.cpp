/*
 * Sends requests as several players and checks what the service lets through, to pin down limits
 * on invitations, friend requests, chat, guild joins, gathering, moves and attacks. Lin and Mei
 * act through linsClient and meisClient, and larger crowds through additional PlainClient objects.
 * Results are read from packets that reached a client, from return codes, or directly from the
 * state of the service. Helpers clear the receiving client's packets first, so that they see only
 * the effect of their own request. Waits made with run() and earlier refusals count towards later
 * expectations, so the steps within a test cannot be reordered.
 */
#include "LinAndMei.h"
#include "net/protocol/packets/Arena.h"
#include "net/protocol/packets/Chat.h"
#include "net/protocol/packets/Friends.h"
#include "net/protocol/packets/Guild.h"
#include "net/protocol/packets/Party.h"
#include "net/protocol/packets/Player.h"
#include "net/protocol/packets/World.h"
#include "player/UserItems.h"
#include "server/accounts/AccessControl.h"
#include "server/features/arena/SingleArena.h"
#include "server/SharedState.h"
#include "server/world/Parties.h"
#include "server/world/Zone.h"
#include "tables/rows/CreatureRows.h"

using namespace server;

/// Fixture for requests with which a player could harm others.
class AbuseProtectionTest : public LinAndMei
{
protected:
    // Members are initialised after the base class, so both players already exist when their ids
    // are read.
    const uint32_t lins = lin.record.dwPlayerID, meis = mei.record.dwPlayerID;

    /// Lets Mei create a new party and invite Lin. Returns whether the invitation reaches Lin.
    bool invites()
    {
        // Without this, an invitation from an earlier call would be taken for a new one.
        linsClient.received.clear();
        // Mei gives up the party of an earlier call, so that each invitation comes from a new
        // party with its own id.
        meisClient.send(_PACKET_REQUEST_PARTY_EXIT{.dwPlayerID = meis});
        meisClient.send(_PACKET_REQUEST_PARTY_CREATE{});
        meisClient.send(_PACKET_REQUEST_PARTY_INVITE{.dwPlayerID = lins});
        const auto invitations = linsClient.all<_PACKET_SEND_PARTY_INVITE>();
        // Stays unchanged when no invitation arrives. A later refuse() therefore answers the last
        // invitation that did reach Lin.
        if (!invitations.empty()) party = invitations[0]->PartyInfo.nPartyID;
        return !invitations.empty();
    }
    // Turns down the invitation stored in `party`. The reply leaves nAllow unset, whereas replies
    // that accept set it to 1.
    void refuse()
    {
        run(1);
        linsClient.send(_PACKET_REQUEST_PARTY_REPLY{.nPartyID = party});
    }
    // Sends a friend request from Mei to Lin through the web interface and returns its code. The
    // tests take 1 as success. The request stays pending until a test turns it down or takes it
    // back.
    int32_t asksForFriendship()
    {
        return static_cast<int32_t>(
            meisClient.web("invitefriends", {{"playerid", meis}, {"friendids", std::to_string(lins)}})["returncode"]
                .toInt());
    }

    // Id of the party whose invitation reached Lin last. Tests without invites() set it
    // themselves.
    int32_t party = 0;
};

// Follows a block that grows with each refusal. After the second refusal it still holds at 30
// seconds and is over at about 90. After the third it still holds at 300 seconds. From then on,
// 601 seconds are enough each time.
TEST_F(AbuseProtectionTest, BlocksInvitationsAfterTwoRefusals)
{
    ASSERT_TRUE(invites());
    // This call makes Mei leave the first party and invite from a second one. `party` keeps the id
    // of the first, which is the one that refuse() then answers.
    EXPECT_FALSE(invites()) << "the first invitation is still pending";
    refuse(); // The invitation is withdrawn, and its party disbanded.
    EXPECT_TRUE(invites()) << "a single refusal does not block invitations";
    refuse();
    run(30);
    EXPECT_FALSE(invites());
    EXPECT_NE(asksForFriendship(), 1) << "the block applies to friend requests, too";

    run(60);
    EXPECT_TRUE(invites());
    refuse();
    run(300);
    EXPECT_FALSE(invites()) << "the second block lasts longer";
    // The second pass shows the cap: one more refusal has been added by then, yet the same wait
    // still suffices.
    for (int i = 0; i < 2; ++i) {
        run(601);
        EXPECT_TRUE(invites()) << "the block lasts ten minutes at most";
        refuse();
    }
    // Mei is still in the party that her last invites() created, and leaves it before Lin invites
    // her. Lin then leaves his own party again. No time passes after the last refusal, so only
    // Lin's invitation can explain that Mei's next one arrives.
    meisClient.send(_PACKET_REQUEST_PARTY_EXIT{.dwPlayerID = meis});
    linsClient.send(_PACKET_REQUEST_PARTY_CREATE{});
    linsClient.send(_PACKET_REQUEST_PARTY_INVITE{.dwPlayerID = meis});
    linsClient.send(_PACKET_REQUEST_PARTY_EXIT{.dwPlayerID = lins});
    EXPECT_TRUE(invites()) << "Lin has invited Mei, which lifts the block";
}

TEST_F(AbuseProtectionTest, PendingInvitationBlocksTheNextOne)
{
    constexpr double fight = 100;
    PlainClient gaosClient(service);
    Player& gao = gaosClient.enter("Gao");
    ASSERT_TRUE(invites());
    // Gao joins and becomes the leader, so that the party survives when Mei leaves it at the start
    // of the next invites(). This separates a pending invitation from one whose party has been
    // disbanded.
    service.parties->join(*service.parties->of(mei), gao);
    service.parties->lead(*service.parties->of(mei), gao.record.dwPlayerID);
    run(fight);
    EXPECT_FALSE(invites()) << "the first invitation is pending, and its party still exists";
    refuse();
    EXPECT_TRUE(invites());
    run(fight);
    linsClient.send(_PACKET_REQUEST_PARTY_REPLY{.nPartyID = -party}); // a reply to another party, which does not count
    refuse();
    EXPECT_TRUE(invites());
    run(fight);
    refuse();
    EXPECT_FALSE(invites()) << "two late refusals count, too";
}

TEST_F(AbuseProtectionTest, LimitsRepeatedFriendRequests)
{
    // Lin turns the request down with the same web call that Mei uses in
    // CountsWithdrawnRequestsAsRefused to take a request back, but with Lin as the acting player.
    const auto refuses = [&] {
        linsClient.web("kickoutfriends", {{"playerid", lins}, {"friendids", std::to_string(meis)}, {"state", 0}});
    };
    // No time passes between the rounds. Two requests are accepted and refused, and the third is
    // rejected with the error code.
    for (const int32_t code : {1, 1, ErrorCode::ERROR_PARTY_INVITEFLAG_FALSE}) {
        EXPECT_EQ(asksForFriendship(), code);
        refuses();
    }
}

/// Players must not get around the limit for refused requests by withdrawing a request and repeating it.
TEST_F(AbuseProtectionTest, CountsWithdrawnRequestsAsRefused)
{
    // Holds the fields for both kinds of web call: the friend calls need `friendids`, and the
    // couple calls need `couples`.
    const Json::Members aboutLin{
        {"playerid", meis}, {"friendids", std::to_string(lins)}, {"couples", Json::array({lins})}};
    lin.point(ePOINT::GRADE) = 4;
    lin.record.eFaction = mei.record.eFaction;
    // Has to give Lin an entry in `mentors`, because its id is read through the returned pointer
    // below.
    linsClient.send(_PACKET_REQUEST_REGIST_SABU{});
    SharedState& sharedState = *service.sharedState;
    const uint32_t school = sharedState.mentors.of(lin)->id;
    const auto asksToLearn = [&] {
        meisClient.send(_PACKET_REQUEST_REGIST_JEJA{.dwSajeID = school});
        return sharedState.mentors.of(mei) != nullptr;
    };
    const auto asksToMarry = [&] {
        meisClient.web("invitecouples", aboutLin);
        // Nobody but Mei proposes in this test, so any entry in the list is hers.
        return !sharedState.couples.proposals.empty();
    };
    // Each pair holds a way to ask, which returns whether the request was accepted, and the
    // matching way to take it back.
    const std::initializer_list<std::pair<std::function<bool()>, std::function<void()>>> questions{
        {[&] { return asksForFriendship() == 1; }, [&] { meisClient.web("kickoutfriends", aboutLin); }},
        {asksToMarry, [&] { meisClient.web("cancelcouples", aboutLin); }},
        {asksToLearn, [&] { meisClient.send(_PACKET_REQUEST_UNREGIST_JEJA{.dwSajeID = school}); }}};
    for (const auto& [asks, takeBack] : questions) {
        // Two withdrawals lead to a block. If the repeated takeBack() counted as well, the first
        // pass would already reach two, and asks() would fail in the second pass.
        for (int i = 0; i < 2; ++i) {
            EXPECT_TRUE(asks()) << "a single withdrawal does not block requests";
            takeBack();
            takeBack(); // without effect
        }
        EXPECT_FALSE(asks());
        run(61);
        EXPECT_TRUE(asks());
        // Lets the next kind of request start without a block left over from this one. Lin leaves
        // his party afterwards, so that he can create another in the next pass.
        linsClient.send(_PACKET_REQUEST_PARTY_CREATE{});
        linsClient.send(_PACKET_REQUEST_PARTY_INVITE{.dwPlayerID = meis}); // an invitation from Lin lifts the block
        linsClient.send(_PACKET_REQUEST_PARTY_EXIT{.dwPlayerID = lins});
    }
}

/// Many accounts in one network can belong to one person, or to friends behind the same router.
TEST_F(AbuseProtectionTest, LimitsPendingInvitationsPerNetwork)
{
    std::vector<std::unique_ptr<PlainClient>> friends;
    int32_t invitations = 0, last = 0;
    // Returns the code that the sender gets, and separately counts what reaches Lin. The total
    // thus shows whether a rejected invitation was delivered all the same.
    const auto invite = [&](PlainClient& client) {
        linsClient.received.clear();
        const int32_t code =
            client.ask<_PACKET_RESPONSE_PARTY_INVITE>(_PACKET_REQUEST_PARTY_INVITE{.dwPlayerID = lins})->nReturnCode;
        for (const auto& invitation : linsClient.all<_PACKET_SEND_PARTY_INVITE>()) {
            ++invitations;
            last = invitation->PartyInfo.nPartyID;
        }
        return code;
    };
    for (int i = 0; i < 11; ++i) {
        friends.push_back(std::make_unique<PlainClient>(service));
        const Player& player = friends.back()->enter("Hua" + std::to_string(i));
        // The address has to be known before the invitation is sent. The first ten friends share
        // one network, and the eleventh comes from another.
        service.accessControl->came(player.account, false, i < 10 ? "1.2.3.4" : "5.6.7.8");
        friends.back()->send(_PACKET_REQUEST_PARTY_CREATE{});
        // The condition groups as (i < 5 || i == 10) ? 1 : error. Friends 0 to 4 use up the places
        // of their network, 5 to 9 are rejected, and 10 is accepted from the other network. That
        // makes the six invitations expected below.
        EXPECT_EQ(invite(*friends.back()), i < 5 || i == 10 ? 1 : ErrorCode::ERROR_VERSION_WAITING) << i;
    }
    EXPECT_EQ(invitations, 6);
    // The wait makes room for one more invitation, not for five: friend 5 succeeds, and friend 6
    // fails immediately afterwards.
    run(31);
    EXPECT_EQ(invite(*friends[5]), 1);
    EXPECT_EQ(invite(*friends[6]), ErrorCode::ERROR_VERSION_WAITING);

    // Lin joins one party and leaves it again, after which the other friends can invite him.
    linsClient.send(_PACKET_REQUEST_PARTY_REPLY{.nPartyID = last, .nAllow = 1});
    linsClient.send(_PACKET_REQUEST_PARTY_EXIT{.dwPlayerID = lins});
    // Four invitations succeed in a row without a wait, so Lin's acceptance has freed the places
    // that were taken.
    for (int i = 6; i < 10; ++i) EXPECT_EQ(invite(*friends[i]), 1) << i;
    // Ten friend requests from the same network all succeed, so the limit of five party
    // invitations does not apply to them.
    for (int i = 0; i < 10; ++i)
        EXPECT_EQ(friends[i]->web("invitefriends",
                                  {{"playerid", service.player("Hua" + std::to_string(i))->record.dwPlayerID},
                                   {"friendids", std::to_string(lins)}})["returncode"],
                  1)
            << i;
}

/// Given: strangers have already sent Lin as many invitations as the limit allows.
TEST_F(AbuseProtectionTest, InvitationsOfStrangersDoNotBlockThoseOfFriends)
{
    for (const char* address : {"1.2.3.4", ""}) {
        std::vector<std::unique_ptr<PlainClient>> strangers;
        // Lin and Mei get the same address as the strangers, so Mei has to compete for the places
        // that the strangers have used up.
        for (Player* each : {&lin, &mei}) service.accessControl->came(each->account, false, address);
        for (int i = 0; i < 20; ++i) {
            strangers.push_back(std::make_unique<PlainClient>(service));
            service.accessControl->came(strangers.back()->enter("Hua" + std::to_string(i)).account, false, address);
            strangers.back()->send(_PACKET_REQUEST_PARTY_CREATE{});
            strangers.back()->send(_PACKET_REQUEST_PARTY_INVITE{.dwPlayerID = lins});
        }
        // The friendship added here stays in place until it is cleared after the loop.
        if (*address) {
            EXPECT_FALSE(invites()) << "Mei is no friend yet";
            service.sharedState->friendships.push_back({.players = {meis, lins}, .isMutual = true});
        }
        EXPECT_TRUE(invites());
        refuse();
    }
    // Without the friendship, Mei's last invitation has to get through like that of any other
    // player.
    service.sharedState->friendships.clear();
    run(301);
    PlainClient stranger(service);
    stranger.enter("Hua");
    // A single account creates a party, invites and leaves, 20 times at intervals of 10 seconds.
    // Leaving lets it start the next round with a new party.
    for (int i = 0; i < 20; ++i) {
        stranger.send(_PACKET_REQUEST_PARTY_CREATE{});
        stranger.send(_PACKET_REQUEST_PARTY_INVITE{.dwPlayerID = lins});
        stranger.send(_PACKET_REQUEST_PARTY_EXIT{.dwPlayerID = service.player("Hua")->record.dwPlayerID});
        run(10);
    }
    EXPECT_TRUE(invites()) << "Mei's network is unknown";
}

TEST_F(AbuseProtectionTest, LimitsChatPerNetworkWithoutSilencingOthers)
{
    std::vector<std::unique_ptr<PlainClient>> crowd;
    for (int i = 0; i < 30; ++i) {
        crowd.push_back(std::make_unique<PlainClient>(service));
        service.accessControl->came(crowd.back()->enter("Hua" + std::to_string(i)).account, false, "1.2.3.4");
    }
    // Lets the first `writers` members of the crowd say one line each in 20 rounds, with `pause`
    // seconds after each round. Returns how many of these lines reach Lin.
    const auto linsLines = [&](size_t writers, double pause) {
        size_t lines = 0;
        for (int i = 0; i < 20; ++i) {
            for (size_t each = 0; each < writers; ++each) {
                linsClient.received.clear();
                crowd[each]->send(
                    _PACKET_REQUEST_PLAYER_CHAT{.eChatType = eCHATTYPE::CHATTYPE_REGION, .szMessage = "Hello"});
                // This also holds in the rounds where Lin misses lines, so senders cannot tell
                // from their own screen that the limit applies.
                EXPECT_EQ(crowd[each]->all<_PACKET_BROADCAST_PLAYER_CHAT>().size(), 1)
                    << "senders receive their own message";
                lines += linsClient.all<_PACKET_BROADCAST_PLAYER_CHAT>().size();
            }
            run(pause);
        }
        return lines;
    };
    // 8 writers in 20 rounds send 160 lines, four per second, and all of them arrive.
    EXPECT_EQ(linsLines(8, 2), 160) << "a party's usual chat is below the limit";
    run(10);
    // 30 writers in 20 rounds send 600 lines within 10 seconds, of which fewer than 110 may
    // arrive.
    EXPECT_LT(linsLines(30, 0.5), 110);
    for (const auto& client : crowd) {
        linsClient.received.clear();
        client->ask<_PACKET_RESPONSE_PLAYER_WHISPER>(
            _PACKET_REQUEST_PLAYER_WHISPER{.szRecvPlayer = "Lin", .szMessage = "Are you there?"});
        EXPECT_EQ(linsClient.all<_PACKET_BROADCAST_PLAYER_CHAT>().size(), 1)
            << "whispers are not limited, as senders wait for a reply";
    }
    const auto hearsMei = [&] {
        linsClient.received.clear();
        meisClient.send(_PACKET_REQUEST_PLAYER_CHAT{.eChatType = eCHATTYPE::CHATTYPE_REGION, .szMessage = "Hello"});
        return linsClient.all<_PACKET_BROADCAST_PLAYER_CHAT>().size() == 1;
    };
    // This test never gives Mei the crowd's address, so the limit that the crowd has just reached
    // does not affect her.
    EXPECT_TRUE(hearsMei());

    // All players come through a tunnel, without a known address.
    for (int i = 0; i < 30; ++i)
        service.accessControl->came(service.player("Hua" + std::to_string(i))->account, false, "");
    run(10);
    EXPECT_LT(linsLines(30, 0.5), 200);
    // The crowd speaks once more directly before Mei, so that the limit is in force when her line
    // is sent. No time passes before the friendship is added either, so that alone makes the
    // difference.
    for (const auto& client : crowd)
        client->send(_PACKET_REQUEST_PLAYER_CHAT{.eChatType = eCHATTYPE::CHATTYPE_REGION, .szMessage = "Hello"});
    EXPECT_FALSE(hearsMei());
    service.sharedState->friendships.push_back({.players = {meis, lins}, .isMutual = true});
    EXPECT_TRUE(hearsMei()) << "messages of friends are not limited";
}

/// Repeated joining and leaving would push older entries out of the guild's log.
TEST_F(AbuseProtectionTest, RejectsRepeatedGuildJoinsThatFillTheLog)
{
    lin.point(ePOINT::GOLD) = 100'000;
    const uint32_t own = linsClient
                             .ask<_PACKET_SERVER_CLIENT_REGIST_MUNPA>(
                                 _PACKET_CLIENT_SERVER_REGIST_MUNPA{.szMunpaName = "Lanterns", .nJoinType = 1})
                             ->dwMunpaID;
    Guilds& guilds = Guilds::of(service);
    const uint32_t villagers = guilds.byName("茶館")->id;
    // Repeats the same steps for the guild that Lin has just founded and for one that the service
    // already has.
    for (const uint32_t id : {own, villagers}) {
        const auto joins = [&] {
            return meisClient.ask<_PACKET_SERVER_CLIENT_JOIN_MUNPA>(_PACKET_CLIENT_SERVER_JOIN_MUNPA{.dwMunpaID = id})
                ->nReturnCode;
        };
        // Mei names herself as the member to remove, which makes this a departure of her own
        // choice.
        const auto leave = [&] {
            meisClient.send(
                _PACKET_CLIENT_SERVER_KICKOUT_MUNPA{.dwMunpaID = id, .nMemberID = static_cast<int32_t>(meis)});
        };
        for (int i = 0; i < 3; ++i) {
            EXPECT_EQ(joins(), 1) << i;
            leave();
        }
        EXPECT_EQ(joins(), ErrorCode::ERROR_MUNPA_JOIN_ALREADY_KICK_OUT);
        // Three rounds of joining and leaving make up to six entries if both are logged, which
        // leaves room for one more.
        EXPECT_LE(guilds.get(id).log.size(), 7);
        service.setNow(service.now() + TimeSpan::days(1.1));
        EXPECT_EQ(joins(), 1) << "the block ends after a day";
        // Mei must be without a guild before she tries to join the next one.
        leave();
    }
}

TEST_F(AbuseProtectionTest, KeepsOnlyTheLatestPendingRequestsOfAPlayer)
{
    auto& friendships = service.sharedState->friendships;
    // Placed before the requests, the friendship is the oldest entry. It would be the first to go
    // if it counted towards the limit.
    friendships.push_back({.players = {meis, lins}, .isMutual = true});
    uint32_t last = 0;
    for (int i = 0; i < 60; ++i) {
        last = service.addPlayer(1000 + i, "P" + std::to_string(i)).record.dwPlayerID;
        Json couples = Json::array();
        couples.add(last);
        meisClient.web("invitefriends", {{"playerid", meis}, {"friendids", std::to_string(last)}});
        meisClient.web("invitecouples", {{"playerid", meis}, {"couples", couples}});
    }
    // Of the 60 requests the latest 50 remain, and the friendship makes 51. The ten oldest, P0 to
    // P9, are dropped.
    EXPECT_EQ(friendships.size(), 51);
    EXPECT_TRUE(friendships.front().isMutual) << "friendships do not count as requests";
    EXPECT_EQ(friendships.back().players[1], last);
    EXPECT_EQ(service.sharedState->couples.proposals.size(), 50);
    EXPECT_EQ(service.sharedState->couples.proposals.back().to, last);

    // P0 received the very first request, so it is among the dropped ones.
    const uint32_t first = service.player("P0")->record.dwPlayerID;
    EXPECT_EQ(meisClient.web("invitefriends", {{"playerid", meis}, {"friendids", std::to_string(first)}})["returncode"],
              ErrorCode::ERROR_PARTY_INVITEFLAG_FALSE)
        << "a dropped request cannot be repeated at once";
}

TEST_F(AbuseProtectionTest, KickedPlayerRejoinsOnlyByInvitation)
{
    meisClient.send(_PACKET_REQUEST_PARTY_CREATE{});
    party = service.parties->of(mei)->id;
    const auto isIn = [&] { return service.parties->of(lin) == service.parties->of(mei); };
    const auto joins = [&] {
        linsClient.send(_PACKET_REQUEST_PARTY_JOIN{.nPartyID = party});
        return isIn();
    };
    // Both players ask for a match, so that the automatic search has every chance to bring them
    // together again.
    const auto looksForAnyParty = [&] {
        linsClient.send(_PACKET_REQUEST_PARTY_AUTO_MATCH{});
        meisClient.send(_PACKET_REQUEST_PARTY_AUTO_MATCH{});
        return isIn();
    };
    // Uses the same packet as leaving by choice. Only the sender differs: Mei names Lin, instead
    // of Lin naming himself.
    const auto sendAway = [&] { meisClient.send(_PACKET_REQUEST_PARTY_EXIT{.dwPlayerID = lins}); };
    ASSERT_TRUE(joins());
    linsClient.send(_PACKET_REQUEST_PARTY_EXIT{.dwPlayerID = lins});
    EXPECT_TRUE(joins()) << "leaving by choice does not block the return";
    sendAway();
    EXPECT_FALSE(joins());
    EXPECT_FALSE(looksForAnyParty());

    // An invitation lifts the block after a kick.
    meisClient.send(_PACKET_REQUEST_PARTY_INVITE{.dwPlayerID = lins});
    run(1);
    linsClient.send(_PACKET_REQUEST_PARTY_REPLY{.nPartyID = party, .nAllow = 1});
    EXPECT_TRUE(isIn());
    // Leaving and returning without a new invitation shows that the block is gone, and that the
    // invitation was not just a single exception.
    linsClient.send(_PACKET_REQUEST_PARTY_EXIT{.dwPlayerID = lins});
    EXPECT_TRUE(joins()) << "the invitation has lifted the block";

    sendAway();
    run(601);
    EXPECT_TRUE(joins());

    // Lin has to be disconnected before he is removed, as this is the case under test. He returns
    // without any wait, so an expired block cannot explain why he may join.
    service.disconnect(linsClient.connection);
    sendAway();
    PlainClient linsNext(service);
    linsNext.enter("Lin");
    linsNext.send(_PACKET_REQUEST_PARTY_JOIN{.nPartyID = party});
    EXPECT_TRUE(isIn()) << "removing a disconnected member does not block the return";
}

TEST_F(AbuseProtectionTest, RejectsGatheringFromOutOfReach)
{
    constexpr int32_t valley = 501;
    ASSERT_EQ(enter(linsClient, valley), 1);
    // Measures on the ground plane only. Differences in height are ignored.
    const auto distance = [&](const Creature& plant) {
        const _VECTOR3 &from = lin.record.Pos.vPos, &to = plant.position;
        return std::hypot(to.x - from.x, to.z - from.z);
    };
    // A gathered plant is no longer alive, so a successful call uses it up.
    const auto gathers = [&](const Creature& plant) {
        linsClient.send(_PACKET_REQUEST_PLAYER_COLLECT{.nTargetID = plant.sequence});
        return !plant.isAlive();
    };
    std::vector<Creature*> plants;
    for (auto& [sequence, creature] : lin.zone().creatures)
        if (creature.row->dwType == eCREATURETYPE::COLLECT) plants.push_back(&creature);
    ASSERT_FALSE(plants.empty());
    // Plants closer than 15 are skipped without a request. The others must resist the attempt, so
    // the farthest plant is still there for the last step.
    for (const Creature* plant : plants) EXPECT_TRUE(distance(*plant) < 15 || !gathers(*plant)) << distance(*plant);

    // A slow connection delivers the move and the gathering together.
    const Creature& last =
        **std::ranges::max_element(plants, {}, [&](const Creature* plant) { return distance(*plant); });
    // Waits exactly as long as the run to the plant takes: 60 units at a speed of 6 would need 10
    // seconds. The service hears of the move only afterwards, directly before the request to
    // gather.
    run(distance(last) / lin.record.fAbility[+eABILITY::RUN_SPEED]);
    linsClient.send(_PACKET_REQUEST_PLAYER_MOVE{.Move = {.nZone = valley,
                                                         .eMoveType = eMOVETYPE::MOVETYPE_RUN,
                                                         .vFrom = lin.record.Pos.vPos,
                                                         .vTo = last.position}});
    EXPECT_TRUE(gathers(last));
}

TEST_F(AbuseProtectionTest, ShowsPositionOnlyToPartyMembers)
{
    // An amount other than zero, so that a zero in the replies shows that it was withheld.
    lin.point(ePOINT::GOLD) = 1234;
    // Returns whether the data reveals where Lin is, and checks on each call that his gold stays
    // hidden.
    const auto showsPosition = [&](const _CREATURE_PC& info) {
        EXPECT_EQ(info.nPoint[+ePOINT::GOLD], 0);
        return info.Move.vFrom.x == lin.record.Pos.vPos.x;
    };
    for (const int32_t type : {0, 1, 2}) {
        const auto found = meisClient.ask<_PACKET_RESPONSE_PARTYMEMBER_FIND>(
            _PACKET_REQUEST_PARTYMEMBER_FIND{.nType = type, .dwFriendIDs = {lins}});
        EXPECT_EQ(found->PCInfo[0].szName, type == 0 ? "Lin" : "");
        EXPECT_EQ(found->PCInfo[0].nPoint[+ePOINT::GOLD], 0);
        EXPECT_EQ(found->PCInfo[0].Move.vFrom.x, 0);
    }
    const auto seen = meisClient.ask<_PACKET_RESPONSE_PC_INFO>(_PACKET_REQUEST_PC_INFO{.nSequenceID = lin.sequence});
    EXPECT_EQ(seen->CreaturePC.nPoint[+ePOINT::GOLD], 0);
    EXPECT_EQ(seen->CreaturePC.nPoint[+ePOINT::HP], lin.point(ePOINT::HP));

    linsClient.send(_PACKET_REQUEST_PARTY_CREATE{});
    linsClient.send(_PACKET_REQUEST_PARTY_INVITE{.dwPlayerID = meis});
    // Copies the party, so that its id remains available after the next request. Mei has only been
    // invited at this point, and Lin's position must appear only once she has accepted.
    const _PARTY asked = meisClient.all<_PACKET_SEND_PARTY_INVITE>().at(0)->PartyInfo;
    EXPECT_FALSE(showsPosition(asked.PartyMember[0].PCInfo));
    const auto joined = meisClient.ask<_PACKET_RESPONSE_PARTY_REPLY>(
        _PACKET_REQUEST_PARTY_REPLY{.nPartyID = asked.nPartyID, .nAllow = 1});
    EXPECT_TRUE(showsPosition(joined->PartyInfo.PartyMember[0].PCInfo));
}

TEST_F(AbuseProtectionTest, RejectsMovesFasterThanRunning)
{
    const float speed = lin.record.fAbility[+eABILITY::RUN_SPEED];
    const _VECTOR3 start = lin.record.Pos.vPos;
    // Reports a position `way` units from the start and returns whether the service has adopted
    // it. An accepted call really moves Lin, so each call builds on those before it.
    const auto isAt = [&](float way) {
        const _VECTOR3 place{start.x + way, start.y, start.z};
        linsClient.send(_PACKET_REQUEST_PLAYER_MOVE{
            .Move = {.nZone = 101, .eMoveType = eMOVETYPE::MOVETYPE_RUN, .vFrom = place, .vTo = place}});
        return lin.record.Pos.vPos.x == place.x;
    };
    run(20);
    EXPECT_FALSE(isAt(500));
    // Nine moves, each worth one second of running, arrive at once. The 20 seconds spent standing
    // still before leave enough time for them.
    for (int i = 1; i <= 9; ++i)
        EXPECT_TRUE(isAt(speed * static_cast<float>(i))) << "moves delayed by a slow connection are accepted";
    for (int i = 10; i < 40; ++i) {
        run(1);
        EXPECT_TRUE(isAt(speed * static_cast<float>(i)));
    }
    // Lin stands at 39 seconds' worth of running. The jump to 80 would take 41 seconds, so it
    // fails at once and succeeds after a wait of 42.
    EXPECT_FALSE(isAt(speed * 80));
    run(42);
    EXPECT_TRUE(isAt(speed * 80)) << "any position is accepted that could be reached since the last one";

    // Advances by one second's worth of running without waiting, until the service rejects a step.
    // This uses up the whole lead, and `way` ends at the first rejected position.
    float way = speed * 80;
    while (isAt(way)) way += speed;
    // Single steps may still be rejected here, so their results are ignored. Only the last one has
    // to be accepted.
    for (int i = 0; i < 20; ++i) {
        run(1);
        way += speed;
        isAt(way);
    }
    EXPECT_EQ(lin.record.Pos.vPos.x, start.x + way) << "a small lead is accepted, and shrinks while running";
}

/// A player at NaN or infinite coordinates could not be hit or seen.
TEST_F(AbuseProtectionTest, RejectsMovesToInvalidCoordinates)
{
    run(20);
    const _VECTOR3 place = lin.record.Pos.vPos;
    // Counted beforehand to check that the rejected teleports below do not use up a scroll.
    const int64_t scrolls = GetItemData_ItemCount(lin.record, travelScroll);
    // Three values on three axes, each once as the origin and once as the destination, make 18
    // cases. Only one coordinate is invalid at a time, so a check that leaves out one of them
    // would be noticed.
    for (const float none : {NAN, INFINITY, -INFINITY})
        for (float _VECTOR3::*axis : {&_VECTOR3::x, &_VECTOR3::y, &_VECTOR3::z}) {
            _VECTOR3 nowhere = place;
            nowhere.*axis = none;
            for (const auto& [from, to] : {std::pair(nowhere, place), {place, nowhere}}) {
                meisClient.received.clear();
                linsClient.send(_PACKET_REQUEST_PLAYER_MOVE{
                    .Move = {.nZone = 101, .eMoveType = eMOVETYPE::MOVETYPE_RUN, .vFrom = from, .vTo = to}});
                linsClient.send(_PACKET_CLIENT_SERVER_PLAYER_TELEPORT{.nZoneID = 101, .vPos = from, .vFace = to});
                // Mei's client serves as the witness: neither the move nor the teleport may send
                // her anything.
                EXPECT_TRUE(meisClient.received.empty());
            }
        }
    EXPECT_EQ(lin.record.Pos.vPos.y, place.y);
    EXPECT_EQ(GetItemData_ItemCount(lin.record, travelScroll), scrolls);
}

TEST_F(AbuseProtectionTest, BroadcastsMovesFromTheKnownPosition)
{
    run(20);
    const _VECTOR3 place = lin.record.Pos.vPos;
    // Returns the moves that Mei is shown after Lin claims to run from `from` to `to`.
    const auto steps = [&](const _VECTOR3& from, const _VECTOR3& to) {
        meisClient.received.clear();
        linsClient.send(_PACKET_REQUEST_PLAYER_MOVE{
            .Move = {.nZone = 101, .eMoveType = eMOVETYPE::MOVETYPE_RUN, .vFrom = from, .vTo = to}});
        return meisClient.all<_PACKET_BROADCAST_CREATURE_MOVE>();
    };
    for (float _VECTOR3::*axis : {&_VECTOR3::x, &_VECTOR3::y, &_VECTOR3::z}) {
        _VECTOR3 away = place;
        away.*axis += 1e6f;
        EXPECT_TRUE(steps(place, away).empty());
        // The claimed origin is far away, but the destination is where Lin already stands. The
        // move is therefore accepted, and Mei must see it start from the position that the service
        // knows.
        const auto seen = steps(away, place);
        ASSERT_EQ(seen.size(), 1);
        EXPECT_EQ(seen[0]->Move.vFrom.*axis, place.*axis);
    }
}

TEST_F(AbuseProtectionTest, RejectsAttacksOnDistantTargets)
{
    constexpr int32_t skill = 2010101;
    // The zone must contain a creature with this id, because the result is used without a check.
    Creature& boar = std::ranges::find_if(lin.zone().creatures, [](const auto& creature) {
                         return creature.second.row->dwID == 3001;
                     })->second;
    // Puts Lin directly at this distance along x, without a move request, so the speed limit plays
    // no part. The value in points[0] is reset before each strike, so that any loss comes from
    // this strike alone.
    const auto reaches = [&](float far, int32_t used) {
        lin.record.Pos.vPos = {boar.position.x + far, boar.position.y, boar.position.z};
        const int32_t before = boar.points[0] = 10'000;
        Time::advance(10); // ends the skill's cooldown
        linsClient.strike(boar.sequence, {.nSkillID = used});
        return boar.points[0] < before;
    };
    for (const int32_t used : {0, skill}) {
        EXPECT_TRUE(reaches(2, used));
        EXPECT_TRUE(reaches(6, used)) << "the boar may have moved since";
        EXPECT_FALSE(reaches(40, used));
    }
}

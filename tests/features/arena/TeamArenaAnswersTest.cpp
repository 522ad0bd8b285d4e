/*
 * Checks how the server answers team arena requests: forming teams, invitations, matchmaking,
 * fights, penalties and the change of season. Plain clients send packets to one GameService, and
 * the tests compare the replies and broadcasts with the server's own records. A fight needs a
 * fixed order: each team is created and searches, the matched clients change zone, join it and
 * report ready, and then time must pass. Time passes when a test advances the clock and updates
 * the service, or shifts the service's date.
 */
#include "../../engine/TemporaryFolder.h"
#include "../../server/PlainClient.h"
#include "engine/Time.h"
#include "net/protocol/packets/Arena.h"
#include "net/protocol/packets/Party.h"
#include "net/protocol/packets/Player.h"
#include "net/protocol/packets/World.h"
#include "server/features/arena/Arenas.h"
#include "server/features/arena/TeamMatch.h"
#include "server/world/Parties.h"
#include "tables/rows/SkillRows.h"
#include "tables/rows/ZoneRows.h"

namespace server
{
/// Fixture with three players who have completed their placement matches, and with requests for the team arena.
class TeamArenaAnswersTest : public testing::Test
{
protected:
    // Members are destroyed in reverse order, so the clients go before the service they refer to,
    // and the service before the folder that holds its data.
    TemporaryFolder folder;
    GameService service{{.data = folder.path}};
    PlainClient mei{service}, tang{service}, yun{service};

    TeamArenaAnswersTest()
    {
        // Players with fewer wins than soloFights cannot be invited, so a further guest such as
        // Gao needs the same line.
        for (Player* player : {&mei.enter("Mei"), &tang.enter("Tang"), &yun.enter("Yun")})
            teamRecord(*player).nWinCount = TeamArena::soloFights;
    }
    uint32_t idOf(std::string_view name) const { return service.character(name)->id; }
    // The member pointer serves as the predicate: an entry counts if its nPlayerID is not zero, so
    // unused places in the reply are left out.
    static int32_t found(PlainClient& client)
    {
        const auto reply =
            client.ask<_PACKET_RESPONSE_ARENA_PARTYMEMBER_FIND>(_PACKET_REQUEST_ARENA_PARTYMEMBER_FIND{});
        return static_cast<int32_t>(std::ranges::count_if(reply->ArenaInfo, &_ARENA_DATA::nPlayerID));
    }
    static int32_t create(PlainClient& client)
    {
        return client.ask<_PACKET_RESPONSE_ARENA_PARTY_CREATE>(_PACKET_REQUEST_ARENA_PARTY_CREATE{})
            ->PartyInfo.nPartyID;
    }
    int32_t invite(PlainClient& client, std::string_view guest) const
    {
        return client
            .ask<_PACKET_RESPONSE_ARENA_PARTY_INVITE>(_PACKET_REQUEST_ARENA_PARTY_INVITE{.dwPlayerID = idOf(guest)})
            ->nReturnCode;
    }
    static int32_t search(PlainClient& client)
    {
        return client.ask<_PACKET_RESPONSE_ARENA_PARTY_LIAISE>(_PACKET_REQUEST_ARENA_PARTY_LIAISE{})->nReturnCode;
    }
    void run(double seconds)
    {
        // The update follows each advance of the clock, so the service also sees the time of the
        // last step. run(2) takes four steps of 0.5 seconds if nothing else moves the clock.
        for (const double end = Time::real() + seconds; Time::real() < end; service.update()) Time::advance(0.5);
    }
    /// Moves the matched players into the arena, and starts the fight.
    void fight(std::initializer_list<PlainClient*> clients)
    {
        for (PlainClient* client : clients) {
            client->ask<_PACKET_RESPONSE_CHANGE_ZONE>(_PACKET_REQUEST_CHANGE_ZONE{.nZoneID = TeamMatch::zone});
            client->ask<_PACKET_RESPONSE_JOIN_ZONE>(_PACKET_REQUEST_JOIN_ZONE{.nZoneID = TeamMatch::zone});
            client->ask<_PACKET_RESPONSE_ARENA_TEAM_READY>(_PACKET_REQUEST_ARENA_TEAM_READY{});
        }
        run(2);
    }
};

TEST_F(TeamArenaAnswersTest, FriendsWithALeagueFightAsATeam)
{
    const int32_t party = create(mei);
    EXPECT_EQ(found(mei), 2);
    // With 4 wins Yun falls below soloFights, and the list shrinks from two players to Tang alone.
    // The refused invitation shows that the server applies the rule there too, not just in the
    // list.
    teamRecord(*service.player("Yun")).nWinCount = 4;
    EXPECT_EQ(found(mei), 1);
    EXPECT_EQ(invite(mei, "Yun"), ErrorCode::ERROR_ARENA_CAN_NOT_INVITE);

    EXPECT_EQ(invite(mei, "Tang"), 1);
    EXPECT_EQ(search(tang), ErrorCode::ERROR_PARTY_NOT_MEMBER);
    const auto joined =
        tang.ask<_PACKET_RESPONSE_ARENA_PARTY_REPLY>(_PACKET_REQUEST_ARENA_PARTY_REPLY{.nPartyID = party, .nAllow = 1});
    EXPECT_EQ(joined->PartyInfo.PartyMember[1].PCInfo.dwPlayerID, idOf("Tang"));
    EXPECT_EQ(search(tang), ErrorCode::ERROR_PARTY_NOT_LEADER);

    // A team of two against a single player.
    EXPECT_EQ(search(mei), 1);
    // Yun still has 4 wins but may search alone: the limit concerns invitations.
    create(yun);
    EXPECT_EQ(search(yun), 1);
    const auto match = yun.all<_PACKET_BROADCAST_ARENA_PARTY_MATCHINFO>();
    ASSERT_EQ(match.size(), 1);
    // Mei's team searched first, so Yun's becomes number 2, and DuelPartyInfo describes the
    // opponents.
    EXPECT_EQ(match[0]->nArenaTeam, 2);
    EXPECT_EQ(match[0]->DuelPartyInfo.nPartyID, party);
}

TEST_F(TeamArenaAnswersTest, ArenaInvitationsDoNotCountForTheParty)
{
    PlainClient bo{service}, gao{service}, hua{service};
    Parties& parties = *service.parties;
    const int32_t party = parties.create(*service.player("Mei"), 0).id;
    // The players join from left to right. With Mei as the first member, Hua becomes the fifth and
    // is expected at index 4 below.
    for (Player* friendOfMei : {service.player("Tang"), &bo.enter("Bo"), &gao.enter("Gao"), &hua.enter("Hua")})
        parties.join(*parties.find(party), *friendOfMei);

    const int32_t team = create(mei);
    EXPECT_EQ(invite(mei, "Yun"), 1);
    EXPECT_TRUE(parties.invited(*parties.find(party)).empty());
    mei.send(_PACKET_REQUEST_PARTY_NAME{.szPartyName = "The five"}); // notifies all members
    ASSERT_FALSE(hua.all<_PACKET_BROADCAST_PARTY_UPDATE>().empty());
    EXPECT_EQ(hua.all<_PACKET_BROADCAST_PARTY_UPDATE>().back()->PartyInfo.PartyMember[4].PCInfo.szName, "Hua");

    // The party falls to four members before Yun answers, so its earlier size of five cannot be
    // the cause of the refusal.
    hua.send(_PACKET_REQUEST_PARTY_EXIT{.dwPlayerID = idOf("Hua")});
    const auto joinsParty =
        yun.ask<_PACKET_RESPONSE_PARTY_REPLY>(_PACKET_REQUEST_PARTY_REPLY{.nPartyID = party, .nAllow = 1});
    EXPECT_EQ(joinsParty->nReturnCode, ErrorCode::ERROR_PARTY_NOT_EXIST) << "only invited to the arena team";
    const auto joinsTeam =
        yun.ask<_PACKET_RESPONSE_ARENA_PARTY_REPLY>(_PACKET_REQUEST_ARENA_PARTY_REPLY{.nPartyID = team, .nAllow = 1});
    EXPECT_EQ(joinsTeam->PartyInfo.PartyMember[1].PCInfo.dwPlayerID, idOf("Yun"));
}

TEST_F(TeamArenaAnswersTest, LeavingMemberEndsTheSearch)
{
    const int32_t party = create(mei);
    invite(mei, "Tang");
    tang.ask<_PACKET_RESPONSE_ARENA_PARTY_REPLY>(_PACKET_REQUEST_ARENA_PARTY_REPLY{.nPartyID = party, .nAllow = 1});
    search(mei);
    tang.received.clear();
    mei.ask<_PACKET_RESPONSE_ARENA_PARTY_EXIT>(_PACKET_REQUEST_ARENA_PARTY_EXIT{.dwPlayerID = idOf("Tang")});
    EXPECT_EQ(tang.all<_PACKET_SEND_ARENA_PARTY_KICKOUT>().size(), 1);
    EXPECT_EQ(mei.all<_PACKET_BROADCAST_ARENA_PARTY_UPDATE>()[0]->nArenaMatchingState, 0);
    // This probes for a leftover search: if Mei's team were still looking for opponents, Tang's
    // new team would be matched with it and receive the broadcast.
    create(tang);
    EXPECT_EQ(search(tang), 1);
    EXPECT_TRUE(tang.all<_PACKET_BROADCAST_ARENA_PARTY_MATCHINFO>().empty());
}

/// The "Start" button creates a team for a player without one.
TEST_F(TeamArenaAnswersTest, PlayersAloneInATeamCanBeInvited)
{
    const auto reply = [&](PlainClient& client, int32_t team) {
        return client
            .ask<_PACKET_RESPONSE_ARENA_PARTY_REPLY>(_PACKET_REQUEST_ARENA_PARTY_REPLY{.nPartyID = team, .nAllow = 1})
            ->nReturnCode;
    };
    // All three now lead a team of one and can still be invited. That changes once a team searches
    // or has a second member.
    const int32_t meis = create(mei), tangs = create(tang);
    create(yun);
    EXPECT_EQ(found(mei), 2);
    EXPECT_EQ(invite(mei, "Mei"), ErrorCode::ERROR_ARENA_CAN_NOT_INVITE);
    search(yun);
    EXPECT_EQ(found(mei), 1);
    EXPECT_EQ(invite(mei, "Yun"), ErrorCode::ERROR_ARENA_CAN_NOT_INVITE) << "Yun's team already searches for opponents";

    // Two players invite each other.
    EXPECT_EQ(invite(mei, "Tang"), 1);
    EXPECT_EQ(invite(tang, "Mei"), 1);
    // Tang's acceptance leaves Tang's own team empty, so it is deleted. Mei's later answer to the
    // invitation from that team finds nothing to join, and she must stay in her own team of two.
    EXPECT_EQ(reply(tang, meis), 1);
    TeamArena& arena = TeamArena::of(service);
    EXPECT_EQ(arena.of(*service.player("Tang")), arena.find(meis));
    EXPECT_FALSE(arena.find(tangs)) << "empty teams are deleted";
    EXPECT_EQ(reply(mei, tangs), ErrorCode::ERROR_PARTY_NOT_EXIST);
    EXPECT_EQ(arena.find(meis)->members.size(), 2u);
    EXPECT_EQ(found(yun), 0) << "both are in a team of two";
    EXPECT_EQ(invite(mei, "Tang"), ErrorCode::ERROR_ARENA_CAN_NOT_INVITE);
}

TEST_F(TeamArenaAnswersTest, UnreachablePlayersDoNotBlockInvitations)
{
    constexpr int32_t court = 301;
    PlainClient gao(service);
    teamRecord(gao.enter("Gao")).nWinCount = TeamArena::soloFights;
    const int32_t team = create(mei);
    service.player("Tang")->changeZone(court);
    for (const char* name : {"Tang", "Yun"}) EXPECT_EQ(invite(mei, name), 1);
    // Tang and Yun already take up both invitations, so this one has to displace one of them.
    // Tang's goes because Tang is in zone 301. Afterwards Gao and Yun are both reachable, and
    // inviting Tang again is refused.
    EXPECT_EQ(invite(mei, "Gao"), 1) << "the invitation of a player in a dungeon ends";
    TeamArena& arena = TeamArena::of(service);
    const auto isInvited = [&](const char* name) {
        return std::ranges::count(arena.invited(*arena.find(team)), idOf(name)) > 0;
    };
    EXPECT_TRUE(isInvited("Gao") && isInvited("Yun"));
    EXPECT_FALSE(isInvited("Tang"));
    EXPECT_EQ(invite(mei, "Tang"), ErrorCode::ERROR_ARENA_CAN_NOT_INVITE) << "all invitations are in use";

    // Yun reconnects before the service has noticed the disconnect.
    yun.enter("Yun");
    EXPECT_FALSE(isInvited("Yun")) << "the client has lost the invitation";
    EXPECT_EQ(invite(mei, "Yun"), 1);

    // Yun disconnects.
    service.disconnect(yun.connection);
    run(2);
    EXPECT_FALSE(isInvited("Yun"));
    PlainClient yunsNext(service);
    yunsNext.enter("Yun");
    EXPECT_EQ(invite(mei, "Yun"), 1);
}

TEST_F(TeamArenaAnswersTest, JoiningAnotherTeamEndsTheInvitation)
{
    const auto joins = [](PlainClient& client, int32_t team) {
        return client
            .ask<_PACKET_RESPONSE_ARENA_PARTY_REPLY>(_PACKET_REQUEST_ARENA_PARTY_REPLY{.nPartyID = team, .nAllow = 1})
            ->nReturnCode;
    };
    const int32_t meis = create(mei), tangs = create(tang);
    EXPECT_EQ(invite(mei, "Tang"), 1);
    EXPECT_EQ(invite(tang, "Yun"), 1);
    // Tang's team now has two members. Tang can no longer give it up for Mei's, as the leader of a
    // team of one could, so the next answer is refused.
    EXPECT_EQ(joins(yun, tangs), 1);
    EXPECT_EQ(joins(tang, meis), ErrorCode::ERROR_PARTY_ALREADY_PARTY);
    TeamArena& arena = TeamArena::of(service);
    EXPECT_TRUE(arena.invited(*arena.find(meis)).empty());
}

/// An answer to an expired invitation must not add the player to the team.
TEST_F(TeamArenaAnswersTest, InvitationExpires)
{
    Time::setFrameStep(0.1);
    // This packet is sent twice below. It fails after the expiry and succeeds after a new
    // invitation, so the refusal depends on the invitation and not on the packet or the team.
    const _PACKET_REQUEST_ARENA_PARTY_REPLY joins{.nPartyID = create(mei), .nAllow = 1};
    invite(mei, "Tang");
    Time::advance(301);
    service.update();
    EXPECT_EQ(tang.ask<_PACKET_RESPONSE_ARENA_PARTY_REPLY>(joins)->nReturnCode, ErrorCode::ERROR_PARTY_NOT_EXIST);
    EXPECT_EQ(invite(mei, "Tang"), 1);
    EXPECT_EQ(tang.ask<_PACKET_RESPONSE_ARENA_PARTY_REPLY>(joins)->nReturnCode, 1);
}

TEST_F(TeamArenaAnswersTest, DisconnectedPlayerLeavesTheArenaWithFullHealth)
{
    Time::setFrameStep(0.1);
    Player &player = *service.player("Mei"), &other = *service.player("Tang");
    for (PlainClient* client : {&mei, &tang}) {
        create(*client);
        search(*client);
    }
    const int32_t health = player.point(ePOINT::HP);
    fight({&mei, &tang});
    ASSERT_TRUE(TeamMatch::of(player)->isFight());
    // With both at 10 HP, the final comparison with the health from before the fight needs a real
    // recovery to succeed.
    player.point(ePOINT::HP) = other.point(ePOINT::HP) = 10;
    // The disconnect falls within the last 20 seconds of the playing time. The 90 seconds after it
    // cover the end of the fight and Mei's departure without a client.
    run(service.tables.mTableZone.Find(TeamMatch::zone)->dwPlayTime - 20);
    service.disconnect(mei.connection);
    run(90);
    EXPECT_FALSE(player.isInDungeon());
    for (Player* each : {&player, &other}) EXPECT_GE(each->point(ePOINT::HP), health);
}

TEST_F(TeamArenaAnswersTest, SendsTeamsAgainOnlyAfterAChangedSequenceId)
{
    Time::setFrameStep(0.1);
    for (PlainClient* client : {&mei, &tang}) {
        create(*client);
        search(*client);
    }
    fight({&mei, &tang});
    const Player& player = *service.player("Mei");
    ASSERT_TRUE(TeamMatch::of(player)->isFight());
    const auto news = [&] { return tang.all<_PACKET_BROADCAST_TEAM_ARENA_PARTY_INFO>(); };
    const _PACKET_REQUEST_JOIN_ZONE join{.nZoneID = TeamMatch::zone};
    tang.received.clear();
    // Rejoining over the same connection keeps Mei's sequence ID, so Tang must not be sent the
    // teams, however often it happens.
    for (int i = 0; i < 20; ++i) {
        mei.send(_PACKET_REQUEST_LOGOUT{});
        mei.send(join);
    }
    EXPECT_TRUE(news().empty());

    // A login from another client changes the sequence ID, and Tang must learn it from exactly one
    // broadcast. `player` still refers to the same server object, so player.sequence is the new
    // ID.
    PlainClient hersAgain(service);
    hersAgain.play("Mei", "Mei");
    hersAgain.send(join);
    ASSERT_EQ(news().size(), 1u);
    EXPECT_EQ(news()[0]->PartyInfo[0].PartyMember[0].PCInfo.nSequenceID, player.sequence);
}

TEST_F(TeamArenaAnswersTest, RepeatedDisconnectsLeadToAPenalty)
{
    Time::setFrameStep(0.1);
    Player& player = *service.player("Mei");
    // Plays one round in which Mei's connection breaks during the fight. False means that a search
    // was refused, and the round then ends before any fight. Mei searches first, so her refusal
    // leaves Tang without a new team.
    const auto losesHisLine = [&] {
        PlainClient client(service);
        client.enter("Mei");
        for (PlainClient* each : {&client, &tang}) {
            create(*each);
            if (search(*each) != 1) return false;
        }
        fight({&client, &tang});
        service.disconnect(client.connection);
        run(90);
        service.player("Tang")->changeZone(101);
        tang.send(_PACKET_REQUEST_JOIN_ZONE{.nZoneID = 101});
        return true;
    };
    for (int i = 0; i < 3; ++i) {
        EXPECT_TRUE(losesHisLine()) << i;
        service.setNow(service.now() + TimeSpan::minutes(6));
    }
    EXPECT_FALSE(losesHisLine()) << "too many disconnects";
    // The search is accepted again after 7.1 days, and the earlier disconnects have lapsed: the
    // penalty after this round is 1, not 4.
    service.setNow(service.now() + TimeSpan::days(7.1));
    EXPECT_TRUE(losesHisLine());
    EXPECT_EQ(player.point(ePOINT::PENALTY), 1);
    // No pause is needed here, as a single disconnect does not bar the next search. The round adds
    // a second disconnect for the new season to reset.
    EXPECT_TRUE(losesHisLine());
    service.setNow(service.now() + TimeSpan::days(365));
    EXPECT_TRUE(losesHisLine());
    EXPECT_EQ(player.point(ePOINT::PENALTY), 1) << "the new season resets the count";
}

TEST_F(TeamArenaAnswersTest, AlternatingStunsDoNotHoldAPlayerForLong)
{
    constexpr int32_t tigersLeap = 2010201; // stuns for 3 seconds
    Time::setFrameStep(0.1);
    const int32_t party = create(mei);
    invite(mei, "Tang");
    tang.ask<_PACKET_RESPONSE_ARENA_PARTY_REPLY>(_PACKET_REQUEST_ARENA_PARTY_REPLY{.nPartyID = party, .nAllow = 1});
    create(yun);
    search(mei);
    search(yun);
    fight({&mei, &tang, &yun});
    for (const char* name : {"Mei", "Tang"})
        service.player(name)->learn(*service.tables.mTableSkillBook.Find(tigersLeap));

    Player& victim = *service.player("Yun");
    double held = 0, longest = 0;
    // Mei strikes with the odd blows and Tang with the even ones, half a second apart. Healing
    // after each blow keeps the victim alive for all 29.
    for (int32_t blow = 1; blow < 30; ++blow) {
        PlainClient& by = blow % 2 ? mei : tang;
        by.strike(victim.sequence, {.nSkillID = tigersLeap});
        victim.heal();
        run(0.5);
        // Adds up consecutive samples: six helpless ones in a row give 3 seconds, and a free one
        // starts again at 0.
        held = victim.zone().isIn(victim.record.AuraData, Zone::State::Helpless) ? held + 0.5 : 0;
        longest = std::max(longest, held);
    }
    // The lower bound proves that the stuns work, as a `longest` of 0 would satisfy the upper one.
    // Without a limit, the blows could hold Yun for up to 14.5 seconds.
    EXPECT_GE(longest, 2);
    EXPECT_LE(longest, 5);
}

TEST_F(TeamArenaAnswersTest, SeasonEndRewardsTheLeague)
{
    Player& player = *service.player("Mei");
    // Counts a victory without playing a match. The fixture's win count already reaches
    // soloFights, so a single win assigns the league.
    countTeamFight(player, eGAME_RESULT::eGAME_WIN, 0, {});
    EXPECT_EQ(teamRecord(player).nLeague, 4);
    EXPECT_EQ(player.point(ePOINT::ARENAPOINT), 20 + 40) << "for the victory and the new league";
    service.setNow(service.now() + TimeSpan::days(1));
    startTeamDay(player);
    EXPECT_EQ(teamRecord(player).nLeague, 4);
    EXPECT_EQ(teamRecord(player).nDailyHonorPoint, 0);

    Player &away = *service.player("Tang"), &unlucky = *service.player("Yun");
    for (Player* const each : {&away, &unlucky}) countTeamFight(*each, eGAME_RESULT::eGAME_WIN, 0, {});
    service.setNow(service.now() + TimeSpan::days(365));
    // Mei's season is closed by startTeamDay(), but Yun's has to be closed within
    // countTeamFight(), which then counts the defeat for the new season. That makes Yun the sole
    // entry in best().
    startTeamDay(player);
    countTeamFight(unlucky, eGAME_RESULT::eGAME_LOSE, 0, {}); // a fight lost by a disconnect before midnight
    EXPECT_EQ(unlucky.mails.back().itemid, 5121);
    const auto best = TeamArena::of(service).best();
    ASSERT_EQ(best.size(), 1);
    EXPECT_EQ(best[0].nPlayerID, unlucky.record.dwPlayerID);
    EXPECT_EQ(teamRecord(player).nLeague, 0);
    EXPECT_EQ(teamRecord(player).nAccumHonorPoint, 1000);
    EXPECT_EQ(player.mails.back().itemid, 5121);
    EXPECT_EQ(
        mei.as(player).web("arenateamlog", {{"playerid", player.record.dwPlayerID}})["data"][0]["arrangement"].toInt(),
        0)
        << "placement fights left until the next league";
    // A second call on the same day must not send the season's reward again.
    const size_t mails = player.mails.size();
    startTeamDay(player);
    EXPECT_EQ(player.mails.size(), mails);
}
} // namespace server

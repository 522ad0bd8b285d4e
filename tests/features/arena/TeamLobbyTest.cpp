/*
 * Drives the client's team arena window against a server whose state the tests can reach directly,
 * while a second player acts through packets sent by hand. A test usually gives the players a
 * league, opens the lobby, taps buttons or sends packets, lets time pass with `run`, and then
 * compares the labels with the server's `TeamArena`. Client and server hold separate copies of the
 * user's data, so a test that changes the server's record copies `ArenaData` to the client before
 * the window reads it. The helpers that read rows need `lobby`, which is set once the window is
 * open.
 */
#include "../../world/InZone.h"
#include "engine/Time.h"
#include "features/arena/ArenaManager.h"
#include "features/arena/InterArenaTeam.h"
#include "net/protocol/packets/Arena.h"
#include "net/protocol/packets/Party.h"
#include "player/User.h"
#include "server/features/arena/TeamArena.h"
#include "server/world/Parties.h"
#include "tables/rows/ZoneRows.h"
#include "ui/InterMessage.h"
#include "ui/MessagePopup.h"

/// The lobby of the team arena. Lin has level 20. Mei plays through a PlainClient.
class TeamLobbyTest : public WithMei
{
protected:
    // Null until `open` or the test itself assigns it. `members` and `guests` dereference it
    // without a check.
    Ref<InterArenaTeam> lobby;

    TeamLobbyTest()
    {
        MessageBox::Inst();
        player.addExperience(120'000);
        run(1);
    }

    void open()
    {
        Pilot::openWindow("ArenaTeam");
        // The window is fetched after it was opened, and the extra second lets the replies to its
        // first requests arrive.
        lobby = window<InterArenaTeam>(NGType::ArenaTeam);
        run(1);
    }
    /// Adds five placement matches with `result`, and updates the ranking.
    static void giveLeague(server::Player& player, eGAME_RESULT result = eGAME_RESULT::eGAME_WIN)
    {
        // The kills run from 3 to 7 with one death each, so the five logged matches differ from
        // one another.
        for (int i = 0; i < 5; ++i) server::countTeamFight(player, result, 0, {.killcount = 3 + i, .diecount = 1});
        // Ranking once after the last match is enough. A match counted later needs another call
        // before its points show in the ranking.
        server::TeamArena::of(player.service).rank();
    }
    // The result is a snapshot in the order of the table's items. When the window rebuilds its
    // table, old rows stay in the vector, so tests call `members()` or `guests()` again after each
    // change.
    template <class Row> static std::vector<Ref<Row>> rows(const Ref<Table>& table)
    {
        std::vector<Ref<Row>> rows;
        for (const auto& item : table->items()) rows.push_back(item->get<Row>());
        return rows;
    }
    auto members() const { return rows<UIArenaPopupMemberInfo>(lobby->uiArenaPopupMember->uiTable); }
    auto guests() const { return rows<UIArenaPopupPartyInviteInfo>(lobby->uiArenaPopupPartyInvite->uiTableRecommend); }
    static std::string said() { return window<InterMessage>(NGType::Message)->labelMessage->text(); }
    // Reads the client's view of the team. The player must have one, because `myArenaParty` is
    // null otherwise.
    static int32_t ownParty() { return ArenaManager::instance()->myArenaParty->nPartyID; }
    // Waits for the reply, so the team exists on the server when this returns and `meisParty()`
    // can follow at once.
    void meiFoundsParty() { client.ask<_PACKET_RESPONSE_ARENA_PARTY_CREATE>(_PACKET_REQUEST_ARENA_PARTY_CREATE{}); }
    // Asks the server, not the client. The lookup yields null for a player without a team, so Mei
    // must be in one.
    int32_t meisParty() { return server::TeamArena::of(service).of(mei)->id; }
};

// Neither player has placement matches here, so the popup shows the arrangement label and no
// member rows, and each side is a team of one.
TEST_F(TeamLobbyTest, MatchesTwoSinglePlayers)
{
    Pilot::openWindow("ArenaList");
    Pilot::press("InterArenaList.arenas.Team.OnClick");
    run(1);
    lobby = window<InterArenaTeam>(NGType::ArenaTeam);
    EXPECT_EQ(lobby->labelSeasonType->text(), "Season");
    EXPECT_EQ(lobby->uiArenaUserInfo->labelAccumHonor->text(), "1,000 pt");
    EXPECT_EQ(lobby->labelRemainTime->text(), "7 d 11 h left");
    EXPECT_EQ(lobby->labelSchedule->text(), "Sun / Mon / Tue / Wed / Thu / Fri / Sat, 0:00 to 24:00");

    const auto& popup = *lobby->uiArenaPopupMember;
    EXPECT_FALSE(popup.object()->isActive());
    tap(lobby->buttonStart);
    run(0.5);
    EXPECT_TRUE(popup.labelArrangement->object()->isActive());
    EXPECT_TRUE(members().empty());

    // The first request is refused with code 0. The button has to stay usable after that, and the
    // second tap is the one that starts the search.
    service.script<_PACKET_REQUEST_ARENA_PARTY_LIAISE>(server::refuse(0));
    tap(popup.buttonLiaise);
    run(0.5);
    EXPECT_TRUE(popup.buttonLiaise->isEnabled()) << "can be repeated";
    tap(popup.buttonLiaise);
    run(3);
    EXPECT_FALSE(popup.buttonLiaise->isEnabled());
    // The clock starts with the accepted request and not with the refused one: three seconds of
    // `run` read as 00:00:03.
    EXPECT_EQ(popup.labelTime->text(), "00:00:03");

    meiFoundsParty();
    // Now two teams of one are looking for opponents, which is enough for a match.
    client.send(_PACKET_REQUEST_ARENA_PARTY_LIAISE{.nPartyID = meisParty()});
    run(0.5);
    EXPECT_FALSE(popup.buttonDisperse->isEnabled());
    // The server's record is watched here, so the wait ends when the server itself has moved the
    // player to the arena.
    EXPECT_TRUE(waitFor([this] { return player.record.Pos.nZone == ArenaManager::ZONEID; }, 20));
}

TEST_F(TeamLobbyTest, InvitesMemberAndDisbandsTeam)
{
    PlainClient gaosClient(service);
    for (server::Player* each : {&player, &mei, &gaosClient.enter("Gao")}) giveLeague(*each);
    // `giveLeague` changed the server's record only. Without this copy the client would open the
    // lobby with a user who has no league.
    user().ArenaData = player.record.ArenaData;
    open();
    tap(lobby->buttonStart);
    run(0.5);
    // A team of one gives two rows: the founder and a free place with a plus mark. With Mei in the
    // team it is three, two members and the next free place.
    ASSERT_EQ(members().size(), 2u);
    EXPECT_EQ(members()[0]->labelLeague->text(), "Silver I");
    tap(members()[1]->goMarkPlus);
    run(1);
    ASSERT_EQ(guests().size(), 2u);

    // The list is rebuilt while the reply is pending.
    const auto meisRow = guests()[guests()[0]->labelName->text() == "Mei" ? 0 : 1];
    // The delay keeps the reply on its way while the two calls below switch the popup to the
    // members and back. The reply then meets other rows than the one that was tapped.
    service.lag = 1;
    Finger().tap(meisRow->buttonInvite->object());
    lobby->OnOpenMember();
    lobby->OnOpenInvite();
    run(5);
    service.lag = 0;
    const auto invitations = client.all<_PACKET_SEND_ARENA_PARTY_INVITE>();
    ASSERT_EQ(invitations.size(), 1u);
    const auto& popup = *lobby->uiArenaPopupPartyInvite;
    // Place 0 belongs to the founder, so the open invitation appears at index 1. Mei leaves the
    // guest list at the same time, which shrinks it from two rows to one.
    EXPECT_TRUE(popup.goInvite[1]->isActive());
    ASSERT_EQ(guests().size(), 1u);
    EXPECT_EQ(guests()[0]->labelName->text(), "Gao");

    // Mei accepts through a packet. `ask` returns the server's answer, so the return code can be
    // checked before the popup is.
    const auto joins = client.ask<_PACKET_RESPONSE_ARENA_PARTY_REPLY>(
        _PACKET_REQUEST_ARENA_PARTY_REPLY{.nPartyID = ownParty(), .nAllow = 1});
    EXPECT_EQ(joins->nReturnCode, 1);
    run(1.5);
    EXPECT_TRUE(popup.goInfo[1]->isActive());
    EXPECT_EQ(popup.labelName[1]->text(), "Mei");
    Finger::key(Key::Back); // back to the team,
    run(0.5);
    ASSERT_EQ(members().size(), 3u);
    Finger::key(Key::Back); // and then to the lobby
    EXPECT_FALSE(lobby->uiArenaPopupMember->object()->isActive());
    EXPECT_TRUE(lobby->IsActive());
    tap(lobby->buttonStart);
    EXPECT_TRUE(members()[0]->spriteLeader->object()->isActive());
    EXPECT_TRUE(members()[2]->goMarkPlus->object()->isActive());

    // Forgets the packets received so far, so the count below covers what disbanding sends to Mei
    // and nothing earlier.
    client.received.clear();
    tap(lobby->uiArenaPopupMember->buttonDisperse);
    run(1);
    EXPECT_EQ(client.all<_PACKET_SEND_ARENA_PARTY_KICKOUT>().size(), 1u);
    // Disbanding has to show in three places: the client's party is null, the popup is closed, and
    // the server has no team for the player.
    EXPECT_FALSE(ArenaManager::instance()->myArenaParty);
    EXPECT_FALSE(lobby->uiArenaPopupMember->object()->isActive());
    EXPECT_FALSE(server::TeamArena::of(service).of(player));
}

TEST_F(TeamLobbyTest, MutualInvitationsLeadToOneTeam)
{
    for (server::Player* each : {&player, &mei}) giveLeague(*each);
    user().ArenaData = player.record.ArenaData;
    open();
    tap(lobby->buttonStart);
    run(1);
    // Mei founds a team and invites the player, who has one as well. No time passes before the
    // player's own invitation goes out, so the two invitations cross.
    client.send(_PACKET_REQUEST_ARENA_PARTY_CREATE{});
    client.send(_PACKET_REQUEST_ARENA_PARTY_INVITE{.dwPlayerID = player.record.dwPlayerID});
    // The id is kept because it can change once an invitation is accepted. Mei's reply below must
    // still name the team that invited her.
    const int32_t own = ownParty();
    packets().Send_ReqArenaPartyInvite({}, own, mei.record.dwPlayerID);
    run(1);
    ASSERT_TRUE(MessageBox::top());
    Pilot::press("MessagePopup.buttonDatas1.button");
    // Mei accepts as well, with no time in between. Whichever answer is handled first, the other
    // must not split the players again or leave a message box behind.
    client.send(_PACKET_REQUEST_ARENA_PARTY_REPLY{.nPartyID = own, .nAllow = 1});
    run(1);
    auto& arena = server::TeamArena::of(service);
    // Compares the team objects themselves, so two separate teams with the same members would not
    // pass.
    EXPECT_EQ(arena.of(player), arena.of(mei));
    EXPECT_FALSE(MessageBox::top()) << Pilot::text("MessagePopup.labelMessage");
}

TEST_F(TeamLobbyTest, SecondTapInvitesNoOtherPlayer)
{
    PlainClient gaosClient(service);
    for (server::Player* each : {&player, &mei, &gaosClient.enter("Gao")}) giveLeague(*each);
    user().ArenaData = player.record.ArenaData;
    open();
    tap(lobby->buttonStart);
    tap(members().at(1)->goMarkPlus);
    run(1);
    ASSERT_EQ(guests().size(), 2u);
    Finger finger;
    // Only the coordinates are kept. If the invited row vanished, the next guest would slide under
    // the finger, and the second tap would invite that player.
    const Vec2 place(guests()[0]->buttonInvite->object()->worldPosition());
    for (int taps = 0; taps < 2; ++taps) {
        finger.pressAt(place);
        finger.release();
        run(1);
    }
    auto& arena = server::TeamArena::of(service);
    // Evaluated anew at each call, since the list changes with every invitation and reply.
    const auto invited = [&] { return arena.invited(*arena.of(player)); };
    EXPECT_EQ(invited().size(), 1u);

    // A player who declined can be invited again at once.
    const auto row = guests()[0];
    // The invited row keeps its place with a disabled button while the answer is open. The row may
    // belong to Mei or Gao, so the reply is sent through the matching client.
    EXPECT_FALSE(row->buttonInvite->isEnabled());
    (row->labelName->text() == "Mei" ? client : gaosClient)
        .send(_PACKET_REQUEST_ARENA_PARTY_REPLY{.nPartyID = ownParty(), .nAllow = 0});
    run(1);
    EXPECT_TRUE(invited().empty());
    tap(row->buttonInvite);
    run(1);
    EXPECT_EQ(invited().size(), 1u);
    // Switching to the members and back rebuilds the list. The invited player is left out this
    // time, so one of the two guests remains.
    lobby->OnOpenMember();
    lobby->OnOpenInvite();
    run(1);
    EXPECT_EQ(guests().size(), 1u);
}

TEST_F(TeamLobbyTest, AcceptsInvitationAndLeavesTeam)
{
    for (server::Player* each : {&player, &mei}) giveLeague(*each);
    meiFoundsParty();
    // Button 1 accepts and button 2 declines. Mei must have a team when this runs, because the
    // packet carries its id.
    const auto invite = [&](int button) {
        client.send(
            _PACKET_REQUEST_ARENA_PARTY_INVITE{.nPartyID = meisParty(), .dwPlayerID = player.record.dwPlayerID});
        run(0.5);
        EXPECT_EQ(Pilot::text("MessagePopup.labelMessage"), "Mei invites you to a team for the arena.");
        Pilot::press("MessagePopup.buttonDatas" + std::to_string(button) + ".button");
        run(0.5);
    };
    invite(2);
    EXPECT_FALSE(ArenaManager::instance()->myArenaParty);

    // Repeated invitations, each from a new team, show one message box. It closes with the last team.
    const auto ask = [&] {
        client.send(
            _PACKET_REQUEST_ARENA_PARTY_INVITE{.nPartyID = meisParty(), .dwPlayerID = player.record.dwPlayerID});
        run(0.5);
        // Counts the boxes in the whole window tree and not just the top one, so stacked boxes
        // would be noticed.
        return NGUIManager::instance()->managerCamera->getAllBelow<MessagePopup>().size();
    };
    for (int times = 0; times < 3; ++times) {
        // Only the first round shows a box. The next two rounds follow too soon and yield 0. After
        // the 10 seconds below, an invitation is shown again.
        EXPECT_EQ(ask(), times == 0 ? 1u : 0u);
        // Mei is alone in her team, so leaving ends it, and the team she founds next is a new one.
        client.send(_PACKET_REQUEST_ARENA_PARTY_EXIT{.dwPlayerID = mei.record.dwPlayerID});
        meiFoundsParty();
    }
    run(10);
    EXPECT_EQ(ask(), 1u);
    // Nobody answers the box. When its time is over it has to close, and the server must drop the
    // invitation too, or Mei could not invite the player again.
    run(10);
    EXPECT_FALSE(MessageBox::top()) << "an expired invitation counts as declined";
    auto& arena = server::TeamArena::of(service);
    EXPECT_TRUE(arena.invited(*arena.of(mei)).empty());
    // With this setting off, the invitation shows no box. The setting is static and outlives the
    // test, so it is switched back on below.
    GameData::userSetting.allowHero = false;
    EXPECT_EQ(ask(), 0u);
    GameData::userSetting.allowHero = true;
    open();
    invite(1);
    ASSERT_EQ(members().size(), 2u);
    const auto& popup = *lobby->uiArenaPopupMember;
    // The player joined Mei's team and does not lead it, so the button to disband is hidden and
    // the one that starts the search is disabled.
    EXPECT_FALSE(popup.buttonDisperse->object()->isActive());
    EXPECT_FALSE(popup.buttonLiaise->isEnabled());

    client.send(_PACKET_REQUEST_ARENA_PARTY_LIAISE{.nPartyID = meisParty()});
    run(0.5);
    EXPECT_TRUE(popup.labelTime->object()->isActive());
    tap(popup.buttonWithdraw);
    run(0.5);
    EXPECT_FALSE(popup.object()->isActive());
    EXPECT_EQ(said(), "You have left the team.");
    // Leaving during the search ends it for those who stay: the last update Mei receives carries
    // the idle state.
    EXPECT_EQ(client.all<_PACKET_BROADCAST_ARENA_PARTY_UPDATE>().back()->nArenaMatchingState,
              +eMATCHINGSTATE::eMATCHINGSTATE_NONE);
}

TEST_F(TeamLobbyTest, ReportsEndOfMatchmakingWhenMemberLeaves)
{
    for (server::Player* each : {&player, &mei}) giveLeague(*each);
    open();
    tap(lobby->buttonStart);
    run(0.5);
    auto& arena = server::TeamArena::of(service);
    // Invites on the server directly and skips the guest list, which other tests cover. Mei still
    // has to accept by packet.
    arena.invite(*arena.of(player), mei);
    client.send(_PACKET_REQUEST_ARENA_PARTY_REPLY{.nPartyID = ownParty(), .nAllow = 1});
    run(0.5);
    tap(lobby->uiArenaPopupMember->buttonLiaise);
    run(1);
    // The window is closed before Mei leaves, so the news has to reach the player as a message
    // outside the popup.
    lobby->OnClose(false);
    client.send(_PACKET_REQUEST_ARENA_PARTY_EXIT{.dwPlayerID = mei.record.dwPlayerID});
    run(0.5);
    EXPECT_EQ(said(), "Your team looks for opponents no more.");
}

TEST_F(TeamLobbyTest, RestoresTeamStateAfterReconnect)
{
    auto& arena = server::TeamArena::of(service);
    // Waits for the server to lose the player first. Without that, `hasArrived()` could still be
    // true from before the interruption. A failed ASSERT leaves this lambda only, and the test
    // goes on.
    const auto comesBack = [&] {
        ASSERT_TRUE(waitFor([this] { return !player.isInZone; }));
        ASSERT_TRUE(waitFor([this] { return hasArrived(); }));
        run(1);
    };
    open();
    tap(lobby->buttonStart);
    run(0.5);
    const auto& popup = *lobby->uiArenaPopupMember;
    tap(popup.buttonLiaise);
    run(1);
    service.dropConnections();
    comesBack();
    EXPECT_TRUE(popup.labelTime->object()->isActive()) << "short interruption";
    EXPECT_EQ(arena.of(player)->state, eMATCHINGSTATE::eMATCHINGSTATE_ING);

    service.dropConnections();
    // Changed while the client is away, so no update reaches it. The client has to find the
    // difference when it returns.
    arena.of(player)->state = eMATCHINGSTATE::eMATCHINGSTATE_NONE; // as when another member leaves
    comesBack();
    EXPECT_EQ(said(), "Your team looks for opponents no more.");
    EXPECT_TRUE(popup.buttonLiaise->isEnabled());
    // The search runs again, so the third interruption has something to lose.
    tap(popup.buttonLiaise);
    run(1);

    service.dropConnections();
    // Moves the departure back by 60 to imitate a long absence without waiting for it. The server
    // then removes the team before the client returns.
    player.leftAt -= 60;
    EXPECT_TRUE(waitFor([&] { return !arena.of(player); }, 3));
    comesBack();
    EXPECT_EQ(said(), "Your team has broken up.");
    EXPECT_FALSE(ArenaManager::instance()->myArenaParty);
    // The broken team must leave nothing behind on the client: a new team can be founded, and its
    // search starts.
    tap(lobby->buttonStart);
    run(0.5);
    tap(popup.buttonLiaise);
    run(1);
    ASSERT_TRUE(arena.of(player));
    EXPECT_EQ(arena.of(player)->state, eMATCHINGSTATE::eMATCHINGSTATE_ING);
}

TEST_F(TeamLobbyTest, ShowsMatchmakingStartedDuringReconnect)
{
    for (server::Player* each : {&player, &mei}) giveLeague(*each);
    auto& arena = server::TeamArena::of(service);
    meiFoundsParty();
    client.send(_PACKET_REQUEST_ARENA_PARTY_INVITE{.nPartyID = meisParty(), .dwPlayerID = player.record.dwPlayerID});
    run(0.5);
    open();
    Pilot::press("MessagePopup.buttonDatas1.button");
    run(0.5);
    ASSERT_EQ(members().size(), 2u);
    service.dropConnections();
    // The drop cut Mei's old connection too, so she enters through a new client. Her team has
    // survived, and `meisParty()` still finds it.
    PlainClient again(service);
    again.enter("Mei");
    again.send(_PACKET_REQUEST_ARENA_PARTY_LIAISE{.nPartyID = meisParty()});
    // Checked before the player is back, which proves that the search began during the absence.
    ASSERT_EQ(arena.of(player)->state, eMATCHINGSTATE::eMATCHINGSTATE_ING);
    ASSERT_TRUE(waitFor([this] { return !player.isInZone; }));
    ASSERT_TRUE(waitFor([this] { return hasArrived(); }));
    run(1);
    EXPECT_EQ(arena.of(player)->state, eMATCHINGSTATE::eMATCHINGSTATE_ING);
    EXPECT_TRUE(lobby->uiArenaPopupMember->labelTime->object()->isActive());
}

/// Given: both players have created a team of their own.
TEST_F(TeamLobbyTest, InvitationMergesTeamsOfSingleMembers)
{
    for (server::Player* each : {&player, &mei}) giveLeague(*each);
    user().ArenaData = player.record.ArenaData;
    open();
    tap(lobby->buttonStart);
    run(0.5);
    // Tapping start has already founded the player's team, so Mei's is the second one.
    meiFoundsParty();
    client.send(_PACKET_REQUEST_ARENA_PARTY_INVITE{.nPartyID = meisParty(), .dwPlayerID = player.record.dwPlayerID});
    run(0.5);
    EXPECT_EQ(Pilot::text("MessagePopup.labelMessage"), "Mei invites you to a team for the arena.");
    Pilot::press("MessagePopup.buttonDatas1.button");
    run(0.5);
    // Accepting moves the player over to Mei's team. Equal ids on client and server show that the
    // former team of one did not stand in the way.
    EXPECT_EQ(ownParty(), meisParty());
    ASSERT_EQ(members().size(), 2u);
    EXPECT_TRUE(lobby->uiArenaPopupMember->buttonWithdraw->object()->isActive());

    // Now the player invites Mei.
    tap(lobby->uiArenaPopupMember->buttonWithdraw);
    run(0.5);
    tap(lobby->buttonStart);
    run(0.5);
    tap(members().at(1)->goMarkPlus);
    run(1);
    // Mei is offered as a guest although she still has a team, since she is its only member.
    ASSERT_EQ(guests().size(), 1u);
    tap(guests()[0]->buttonInvite);
    run(0.5);
    client.send(_PACKET_REQUEST_ARENA_PARTY_REPLY{.nPartyID = ownParty(), .nAllow = 1});
    run(0.5);
    EXPECT_EQ(ownParty(), meisParty());
    // The direction of the invitation decides who leads: this time Mei moved over, so the player
    // is the leader.
    EXPECT_EQ(server::TeamArena::of(service).of(mei)->leader(), player.record.dwPlayerID);
}

TEST_F(TeamLobbyTest, ArenaMatchTakesPriorityOverPartyDungeon)
{
    constexpr int32_t gallery = 1101;
    mei.point(ePOINT::LEVEL) = 12;
    // The player belongs to a dungeon party and to an arena team at the same time, so both can ask
    // for a change of zone.
    service.parties->join(service.parties->create(mei, gallery), player);
    PlainClient gaosClient(service);
    gaosClient.enter("Gao");
    gaosClient.send(_PACKET_REQUEST_ARENA_PARTY_CREATE{});
    gaosClient.send(_PACKET_REQUEST_ARENA_PARTY_LIAISE{});
    open();
    tap(lobby->buttonStart);
    run(0.5);
    tap(lobby->uiArenaPopupMember->buttonLiaise);
    lobby->OnClose(false);
    run(1);
    // The search has had a second to pair the player with Gao. Now Mei starts the dungeon for the
    // party, which competes with the move to the arena.
    client.send(_PACKET_REQUEST_PARTY_START{.nPartyID = service.parties->of(mei)->id, .nZoneID = gallery});
    client.send(_PACKET_REQUEST_CHANGE_ZONE{.nZoneID = gallery});
    client.send(_PACKET_REQUEST_JOIN_ZONE{.nZoneID = gallery});
    // Waits for any change of zone and not for the arena, so a move to the dungeon would fail the
    // next line with the wrong zone instead of running out of time.
    ASSERT_TRUE(waitFor([this] { return player.record.Pos.nZone != 101; }, 20));
    EXPECT_EQ(player.record.Pos.nZone, ArenaManager::ZONEID);
}

TEST_F(TeamLobbyTest, ShowsRankingAndLogOfSeason)
{
    open();
    EXPECT_TRUE(lobby->uiArenaTabRankingLeague->labelMessage->object()->isOn());
    EXPECT_EQ(lobby->uiArenaUserInfo->labelCurrentLeague->text(), "-");

    giveLeague(player, eGAME_RESULT::eGAME_DREW);
    giveLeague(mei);
    // A sixth match, after the five drawn placements. It costs 20 points, from 1,000 to 980, and
    // gives the score of 5 drawn and 1 lost.
    server::countTeamFight(player, eGAME_RESULT::eGAME_LOSE, 0, {});
    // `giveLeague` ranked the players before the loss, so the ranking has to be computed again.
    server::TeamArena::of(service).rank();
    user().ArenaData = player.record.ArenaData;
    lobby->UpdateData();
    run(1);
    const auto& info = *lobby->uiArenaUserInfo;
    EXPECT_EQ(info.labelCurrentLeague->text(), "Bronze I");
    EXPECT_EQ(info.labelScore->text(), "0 won, 5 drawn, 1 lost");

    const auto league = rows<UIArenaTabRankingItem2>(lobby->uiArenaTabRankingLeague->uiTable);
    ASSERT_EQ(league.size(), 1u); // Mei is in a higher league
    EXPECT_EQ(league[0]->spriteRanking->spriteName(), "UI_Ranking_trophy01");
    const auto all = rows<UIArenaTabRankingItem2>(lobby->uiArenaTabRankingAll->uiTable);
    ASSERT_EQ(all.size(), 2u);
    EXPECT_EQ(all[0]->uiPlayerInfo->labelName->text(), "Mei");
    EXPECT_EQ(all[1]->labelPoint->text(), "980 pt");

    Pilot::press("InterArenaTeam.log");
    run(0.5);
    const auto log = rows<UIArenaTabLogLeagueItem>(lobby->uiArenaTabLogLeague->uiTable);
    ASSERT_EQ(log.size(), 6u);
    // The order of the log is not assumed. The loss came after the placements and is found by its
    // arrangement of 0.
    const auto lost = std::ranges::find(log, 0, [](const auto& row) { return row->arenaLogData.arrangement; });
    ASSERT_NE(lost, log.end());
    EXPECT_TRUE((*lost)->spriteResultLose->object()->isActive());
    EXPECT_EQ((*lost)->labelPoint[0]->text() + " < " + (*lost)->labelPoint[1]->text(), "980 < 1,000");
    // A negative height turns the sprite upside down, so the same arrow shows a fall in points.
    EXPECT_LT((*lost)->spriteRankingup->object()->scale().y, 0);
    // Takes whichever of the first two rows is not the loss. It must be a placement match and be
    // marked as one.
    EXPECT_TRUE(log[0] == *lost ? log[1]->labelArrangement->object()->isActive()
                                : log[0]->labelArrangement->object()->isActive());

    // The season changes while the window stays open. The league list has to empty itself without
    // being opened again.
    service.setNow(DateTime(2027, 1, 1));
    run(31);
    EXPECT_TRUE(rows<UIArenaTabRankingItem2>(lobby->uiArenaTabRankingLeague->uiTable).empty()) << "new season";
    EXPECT_TRUE(lobby->uiArenaTabRankingLeague->labelMessage->object()->isOn());
}

TEST_F(TeamLobbyTest, DisablesStartOutsideOpeningHours)
{
    // `Find` returns a constant row, hence the cast. The time is written as hours, minutes and
    // seconds, so 130'000 is 13:00:00. It must be set before `open`, which fills the label and the
    // button.
    const_cast<_TABLE_SCHEDULE*>(service.tables.mTableSchedule.Find(902))->dwopentime = 130'000;
    open();
    EXPECT_EQ(lobby->labelSchedule->text(), "Sun / Mon / Tue / Wed / Thu / Fri / Sat, 13:00 to 24:00");
    EXPECT_FALSE(lobby->buttonStart->isEnabled());
}

/// Sets the clock to a date after the last season.
struct InAnotherAge
{
    InAnotherAge() { Time::setUtcNow(DateTime(2045, 1, 1, 12)); }
};
// Base classes are constructed from left to right. `InAnotherAge` must stay first, so that the
// clock is set before `InZone` starts the game.
class TeamLobbyWithoutSeasonTest : public InAnotherAge, public InZone
{
};

TEST_F(TeamLobbyWithoutSeasonTest, DisablesStart)
{
    Pilot::openWindow("ArenaTeam");
    run(1);
    const auto lobby = window<InterArenaTeam>(NGType::ArenaTeam);
    // The texts are joined, so the comparison holds only if both are empty.
    EXPECT_EQ(lobby->labelSeasonType->text() + lobby->labelSchedule->text(), "");
    EXPECT_FALSE(lobby->buttonStart->isEnabled());
}

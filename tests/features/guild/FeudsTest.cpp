/*
 * Drives the guild's wanted list through the client's windows, and compares the labels and popups
 * there with the guild on the server. The fixture prepares the state in a fixed order: guild,
 * kills, a request to hunt Mei, and then the open window. Tests change the server's guild directly
 * and call row(), which switches the tab, lets a second pass and returns a row to tap. The popup
 * that follows is answered with agree() or dismissed with close().
 */
#include "../../world/InZone.h"
#include "features/guild/InterStab.h"
#include "features/social/InterFriend.h"
#include "net/protocol/packets/Guild.h"
#include "net/protocol/records/User.h"
#include "packets/PacketManager.h"
#include "player/User.h"
#include "server/features/guild/Guilds.h"
#include "server/SharedState.h"
#include "ui/InterMessageWhy.h"
#include "ui/MessageBox.h"

using enum eMUNPAGRADE;

/// The wanted list of a guild. The player is the guild's master. Mei has killed the player.
class FeudsTest : public WithMei
{
protected:
    server::Guild* guild = nullptr;
    Ref<UIStab> feuds;

    FeudsTest()
    {
        MessageBox::Inst();
        server::Guilds& guilds = server::Guilds::of(service);
        // The guild takes its number from the list's counter, so that it differs from those of the
        // guilds already there. The gold of 1500 covers one hunt, which costs 1000.
        guilds.guilds.push_back({.id = ++guilds.last,
                                 .name = "Cranes",
                                 .gold = 1500,
                                 .members = {{.player = player.record.dwPlayerID, .grade = eMUNPAGRADE_MASTER}}});
        // The tests change the guild through this pointer into the list itself, so it is taken
        // after the insertion.
        guild = &guilds.guilds.back();
        server::showGuild(service, *guild);
        // The client has its own copy of guild and grade, and its windows decide by that copy. It
        // has to be filled before the window opens.
        user().MunpaData = player.record.MunpaData;
        user().MunpaMemberData = player.record.MunpaMemberData;
        // Mei kills the player twice, and the player kills Mei once, each time two hours ago. The
        // last test finds the same numbers again as "2", "1" and "2 h".
        for (const auto& [killer, victim] : {std::pair(&mei, &player), {&player, &mei}, {&mei, &player}})
            service.sharedState->defeats.push_back(
                {killer->record.dwPlayerID, victim->record.dwPlayerID, service.now() - TimeSpan::hours(2)});
        // This has to follow the kills, as the server refuses a request against somebody without
        // any. The second that runs next lets the request arrive before the window asks for the
        // list.
        packets().Send_ReqRegistMunpaWantedPlayer({}, mei.record.dwPlayerID);
        run(1);
        Pilot::openWindow("Stab");
        run(1);
        feuds = window<InterStab>(NGType::Stab)->uiStab;
    }

    // Shows a tab and returns a row of its table, or an empty reference if there is none. Tab 0
    // has the hunted players, 1 the requests, 2 the kills by members and 3 the kills by enemies.
    // If a test has changed the server's list while a tab is showing, it visits another tab first,
    // so that the page catches up.
    Ref<UIStabItem> row(size_t tab)
    {
        tap(feuds->toggle[tab]);
        run(1);
        return feuds->uiTable[tab]->object()->getBelow<UIStabItem>();
    }
    static void press(const std::string& button)
    {
        Pilot::press("MessagePopup." + button + ".button");
        run(1);
    }
    // Button 1 confirms a question, and button 0 dismisses a plain message. Both need an open
    // popup.
    static void agree() { press("buttonDatas1"); }
    static void close() { press("buttonDatas0"); }
};

TEST_F(FeudsTest, MasterApprovesHuntAndFollowsTarget)
{
    EXPECT_FALSE(row(0));
    EXPECT_EQ(feuds->labelCountValue->text(), "Hunted: 0");
    EXPECT_TRUE(feuds->labelEmptyMessage->object()->isActive());

    Ref<UIStabItem> asked = row(1);
    ASSERT_TRUE(asked);
    EXPECT_EQ(asked->labelName->text(), "Mei");
    EXPECT_EQ(feuds->labelCountValue->text(), "Asked for: 1");
    tap(asked->btnAccept);
    agree();
    // Approval costs 1000: 1500 - 1000 = 500. The next line checks that the client's copy follows.
    EXPECT_EQ(guild->gold, 500);
    EXPECT_EQ(user().MunpaData.nGold, 500);
    EXPECT_EQ(guild->log.back().type, +eMUNPA_LOG::MUNPA_LOG_BUTCHAR);
    // Reads the table without row(), to show that the request disappears without a change of tabs.
    EXPECT_FALSE(feuds->uiTable[1]->object()->getBelow<UIStabItem>());

    const Ref<UIStabItem> hunted = row(0);
    ASSERT_TRUE(hunted);
    EXPECT_EQ(hunted->labelCount->text(), "Asked by 1");
    EXPECT_TRUE(entities->IsInMunpaEnemyList(mei.record.dwPlayerID)) << "can be attacked at once";
    // Mei stands 8 units away in the same zone. After four seconds the character must have covered
    // more than 5 of them, which leaves room for stopping short of her.
    mei.record.Pos.vPos = {player.record.Pos.vPos.x + 8, player.record.Pos.vPos.y, player.record.Pos.vPos.z};
    const Vec3 before = own->entityGO->worldPosition();
    tap(hunted->btnMove);
    run(4);
    EXPECT_FALSE(window<InterStab>(NGType::Stab)->IsOpened());
    EXPECT_GT((own->entityGO->worldPosition() - before).length(), 5);

    // Mei changes the channel through her own client. Following the target has closed the window,
    // so it is opened again, and its page is fetched anew.
    client.send(_PACKET_REQUEST_CHANGE_CHANNEL{.nChannelID = 2});
    Pilot::openWindow("Stab");
    run(1);
    feuds = window<InterStab>(NGType::Stab)->uiStab;
    tap(row(0)->btnMove);
    run(5);
    EXPECT_EQ(window<InterMessageWhy>(NGType::MessageWhy)->noticeAlertLabel->text(), "Mei is in channel 2.");
}

TEST_F(FeudsTest, RefusesTargetWithoutKills)
{
    // Heron is in none of the recorded defeats, so the request must leave no entry. Counting by
    // player ignores Mei's entry from the fixture.
    const uint32_t heron = service.addPlayer(77, "Heron").record.dwPlayerID;
    packets().Send_ReqRegistMunpaWantedPlayer({}, heron);
    run(1);
    EXPECT_EQ(std::ranges::count(guild->wanted, heron, &server::Guild::Wanted::player), 0);
}

TEST_F(FeudsTest, ReportsRequestHandledByAnotherLeader)
{
    for (const bool accepts : {true, false}) {
        guild->wanted = {{.player = mei.record.dwPlayerID}};
        const Ref<UIStabItem> asked = row(1);
        // The page still shows the row, but the server no longer knows the request, as if another
        // leader had decided in between.
        guild->wanted.clear();
        tap(accepts ? asked->btnAccept : asked->btnReject);
        agree();
        EXPECT_EQ(Pilot::text("MessagePopup.labelMessage"), "Somebody of your guild has seen to this already.");
        close();
        EXPECT_FALSE(feuds->uiTable[1]->object()->getBelow<UIStabItem>());
        // Leaves the tab, so that the next round's row(1) shows the new request.
        row(0);
    }
    // The first round tried to accept, and must not have cost the 1000 gold.
    EXPECT_EQ(guild->gold, 1500);
}

TEST_F(FeudsTest, EndsHuntWhenTargetJoinsGuild)
{
    guild->wanted = {{.player = mei.record.dwPlayerID, .isHunted = true}};
    client.ask<_PACKET_SERVER_CLIENT_JOIN_MUNPA>(_PACKET_CLIENT_SERVER_JOIN_MUNPA{.dwMunpaID = guild->id});
    // Visits the other tab, so that the following row(0) reflects the application.
    row(1);
    EXPECT_TRUE(row(0)) << "still an applicant";
    packets().Send_ReqAllowMunpa({}, guild->id, mei.record.dwPlayerID, "Mei");
    run(1);
    EXPECT_TRUE(guild->find(mei.record.dwPlayerID)->isMember());
    row(1);
    EXPECT_FALSE(row(0));
}

TEST_F(FeudsTest, FollowsTargetIntoOtherZone)
{
    constexpr int32_t forest = 102;
    guild->wanted = {{.player = mei.record.dwPlayerID, .isHunted = true}};
    mei.record.Pos = {.nZone = forest, .vPos = {50, 0, 50}, .vFace = {1, 0, 0}};
    // Follows Mei into the forest by the given button of the popup, and checks that the character
    // ends up beside her and that the window has closed.
    const auto goesBy = [&](const std::string& way) {
        row(1);
        tap(row(0)->btnMove);
        run(1);
        EXPECT_EQ(Pilot::text("MessagePopup.labelMessage"), "Do you want to go to The Misty Bamboo Forest?");
        press(way);
        const auto isThere = [&] {
            // The condition is also evaluated while zones change, when the character may not
            // exist.
            const Vec3 place = ownCharacter() ? ownCharacter()->entityGO->worldPosition() : Vec3();
            // The distance is measured on the ground, without the height, and the character may
            // stop up to 3.5 units from Mei at (50, 50).
            return player.record.Pos.nZone == forest && hasArrived() && std::hypot(place.x - 50, place.z - 50) < 3.5;
        };
        EXPECT_TRUE(waitFor(isThere, 300)) << way;
        EXPECT_FALSE(window<InterStab>(NGType::Stab)->IsOpened());
    };
    goesBy("buttonDatas1"); // on foot
    // Goes back to the first zone, so that the second way starts from outside the forest as well.
    ownCharacter()->ChangeZone(101, {});
    ASSERT_TRUE(waitFor([&] { return player.record.Pos.nZone == 101 && hasArrived(); }));
    Pilot::openWindow("Stab");
    feuds = window<InterStab>(NGType::Stab)->uiStab;
    goesBy("buttonDatas2"); // with a teleport scroll
}

/// Given: Mei has killed the player, and is not on the guild's wanted list.
TEST_F(FeudsTest, AddsEnemyFromFriendWindow)
{
    guild->wanted.clear();
    Pilot::openWindow("Friend");
    const auto friends = window<InterFriend>(NGType::Friend)->uiFriend;
    // Switches to the friends and back, so that the list of enemies is up to date. The result is
    // empty if no enemy is left.
    const auto enemy = [&] {
        tap(friends->toggleTab[UIFriend::Friends]);
        tap(friends->toggleTab[UIFriend::Enemies]);
        run(1);
        return friends->uiReuseContainer->object()->getBelow<FriendItem>();
    };
    // Mei is a member just for the first attempt. The entry is removed again before the second
    // one.
    guild->members.push_back({.player = mei.record.dwPlayerID, .grade = eMUNPAGRADE_NORMAL});
    tap(enemy()->uiButtonEnemyMunpa);
    agree();
    EXPECT_EQ(Pilot::text("MessagePopup.labelMessage"), "This player is a member of your guild.");
    close();
    guild->members.pop_back();
    tap(enemy()->uiButtonEnemyMunpa);
    agree();
    EXPECT_FALSE(enemy()) << "moved to the guild's list";
    window<InterFriend>(NGType::Friend)->OnClose(true);
    run(1);
    ASSERT_TRUE(row(1));
    EXPECT_EQ(row(1)->labelName->text(), "Mei");
}

TEST_F(FeudsTest, RequiresRankAndGoldAndKnownLocation)
{
    // Changes the grade in the client alone. The refusal appears without agree(), so the client
    // checks the rank before it asks for confirmation.
    user().MunpaMemberData.eMunpaGrade = eMUNPAGRADE_NORMAL;
    tap(row(1)->btnAccept);
    EXPECT_EQ(Pilot::text("MessagePopup.labelMessage"), "Only the master and the elders of your guild can do this.");
    close();
    EXPECT_EQ(guild->gold, 1500);

    user().MunpaMemberData.eMunpaGrade = eMUNPAGRADE_MASTER;
    // 900 is less than the price of 1000. This refusal comes after the confirmation, and the
    // request stays on the list, where it can still be rejected.
    guild->gold = 900;
    tap(row(1)->btnAccept);
    agree();
    EXPECT_EQ(Pilot::text("MessagePopup.labelMessage"), "Your guild does not have enough gold.");
    close();
    tap(row(1)->btnReject);
    agree();
    EXPECT_TRUE(guild->wanted.empty());
    EXPECT_TRUE(feuds->labelEmptyMessage->object()->isActive());

    guild->wanted = {{.player = service.addPlayer(77, "Heron").record.dwPlayerID, .isHunted = true}};
    tap(row(0)->btnMove);
    run(1);
    EXPECT_EQ(Pilot::text("MessagePopup.labelMessage"), "Nobody knows where to find them.");
}

TEST_F(FeudsTest, CountsKillsOfMembersAndEnemies)
{
    const Ref<UIStabItem> member = row(2), enemy = row(3);
    ASSERT_TRUE(member && enemy);
    EXPECT_EQ(member->labelNickName->text(), player.record.szNickName.str());
    EXPECT_EQ(member->labelStabName->text(), "Mei");
    EXPECT_EQ(member->labelStabCount->text(), "1");
    EXPECT_EQ(enemy->labelNickName->text(), "Mei");
    EXPECT_EQ(enemy->labelStabCount->text(), "2");
    // The kills are two hours old. The text has a no-break space between number and unit.
    EXPECT_EQ(enemy->labelTime->text(), "2\u00a0h");
}

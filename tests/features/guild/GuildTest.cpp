/*
 * Plays guild membership from both sides: the player taps through the guild window, while Mei or
 * the server itself founds, admits, removes or dissolves. The usual path is open(), then row() to
 * find a guild in the search, a tap, and answer() for the question; shown() then tells which panel
 * is visible. Checks compare the window, the client's user data, the figure in the world and the
 * server's records, as these learn of a change at different times. Replies need time to arrive, so
 * steps are followed by run() or waitFor(). Some tests delay, drop or refuse replies, or move the
 * server's clock, to reach states that taps alone would not give.
 */
#include "net/protocol/packets/Guild.h"
#include "../../world/InZone.h"
#include "engine/Json.h"
#include "engine/text/Markup.h"
#include "features/guild/InterGuild.h"
#include "features/guild/InterGuildAttend.h"
#include "features/guild/InterGuildStorage.h"
#include "features/guild/UIGuildInfo.h"
#include "features/guild/UIGuildMake.h"
#include "features/guild/UIGuildMember.h"
#include "features/guild/UIGuildSearch.h"
#include "features/guild/UIGuildSkill.h"
#include "features/items/UIItemInfoNew.h"
#include "features/social/InterChattingMini.h"
#include "features/social/InterMail.h"
#include "net/protocol/packets/World.h"
#include "net/protocol/records/User.h"
#include "player/User.h"
#include "server/features/guild/Guilds.h"
#include "ui/MessageBox.h"

/// Guild membership and the guild window. Another player, Mei, has her own client.
class GuildTest : public WithMei
{
protected:
    const uint32_t me = player.record.dwPlayerID, her = mei.record.dwPlayerID;

    GuildTest()
    {
        MessageBox::Inst();
        // Both can afford to found a guild, which costs 3000: the first test ends with 5000 - 3000
        // = 2000.
        for (server::Player* const each : {&player, &mei}) each->point(ePOINT::GOLD) = 5000;
        player.tellCurrencies();
        // Without this experience the guild window is locked.
        player.addExperience(20000);
        run(1);
    }

    static Ref<InterGuild> guild() { return window<InterGuild>(NGType::Guild); }
    static Ref<InterGuild> open()
    {
        Pilot::openWindow("Guild");
        run(1);
        return guild();
    }
    // Joins the names of the visible panels, with a space after each name. Comparing with "guild "
    // therefore also proves that no second panel is visible, and "" means that none is.
    static std::string shown()
    {
        std::string panels;
        if (guild()->uiGuild->object()->isActive()) panels += "guild ";
        if (guild()->uiGuildSearch->object()->isActive()) panels += "search ";
        if (guild()->uiGuildMake->object()->isActive()) panels += "make ";
        return panels;
    }
    static Ref<UIGuildInfo> info() { return guild()->uiGuild->info; }
    static std::vector<Ref<UIGuildItem>> rows()
    {
        return guild()->uiGuildSearch->uiTable->object()->getAllBelow<UIGuildItem>();
    }
    // Returns nullptr if the search does not show the guild. Tests use this to check that a guild
    // is gone; before a tap, the guild has to be in the list.
    static Ref<UIGuildItem> row(const std::string& name)
    {
        const auto all = rows();
        const auto found = std::ranges::find(all, name, [](const auto& row) { return row->labelName->text(); });
        return found == all.end() ? nullptr : *found;
    }
    // Checks the text before it presses, so that a wrong popup fails the test. Button 1 agrees;
    // button 0 declines, and also closes messages that ask nothing, which is why those are
    // answered with false.
    static void answer(const std::string& question, bool yes = true)
    {
        EXPECT_EQ(Pilot::text("MessagePopup.labelMessage"), question);
        Pilot::press(yes ? "MessagePopup.buttonDatas1.button" : "MessagePopup.buttonDatas0.button");
        run(1);
    }
    /// Mei founds a guild. Returns the id of the guild.
    uint32_t meiFounds(const std::string& name)
    {
        const auto reply = client.ask<_PACKET_SERVER_CLIENT_REGIST_MUNPA>(
            _PACKET_CLIENT_SERVER_REGIST_MUNPA{.szMunpaName = name, .szMark = "Icon_GM_21"});
        EXPECT_EQ(reply->nReturnCode, 1);
        return reply->dwMunpaID;
    }
    // The same request rejects an applicant and removes a member, depending on what the player is
    // at that time. A result of 1 means success.
    int32_t meiRemovesMe(uint32_t id)
    {
        return client
            .ask<_PACKET_SERVER_CLIENT_KICKOUT_MUNPA>(_PACKET_CLIENT_SERVER_KICKOUT_MUNPA{
                .dwMunpaID = id, .nMemberID = static_cast<int32_t>(me), .nDroptype = 1})
            ->nReturnCode;
    }
    /// Returns the guild name and mark of a character, or "" without a guild.
    static std::string wornBy(const Ref<EntityPlayer>& figure)
    {
        return figure->info->dwMunpaID == 0 ? "" : figure->info->szMunpaName.str() + " " + figure->info->szMark.str();
    }
};

TEST_F(GuildTest, FoundsGuildThatAnotherPlayerJoins)
{
    open();
    ASSERT_EQ(shown(), "search ");
    tap(guild()->uiGuildSearch->btnGuildCreate);
    ASSERT_EQ(shown(), "make ");
    const auto make = guild()->uiGuildMake;
    tap(make->btnCreate);
    answer("Write a name first.", false);
    // The missing name is noticed on the client, so no request goes out.
    EXPECT_EQ(service.count<_PACKET_CLIENT_SERVER_REGIST_MUNPA>(), 0);
    // The spaces around the name have to disappear: the question and the guild page below say just
    // Cranes.
    Pilot::type("InterGuild.uiGuildMake.inputName", " Cranes ");
    const auto caret = [&] { return make->inputContents->label->object()->find("caret")->position().y; };
    tap(make->inputContents);
    // The height of the caret in the empty field is the reference. Text that starts in another
    // line would move the caret by more than the 3 units allowed below.
    const float first = caret();
    Pilot::type("InterGuild.uiGuildMake.inputContents", "歡迎!");
    EXPECT_NEAR(caret(), first, 3) << "text starts in the first line";
    // Counts characters, not bytes: the text has 3 characters, but 7 bytes in UTF-8.
    EXPECT_EQ(make->labelCount->text(), "3/80");
    // The index starts at 0, so mark 20 is Icon_GM_21.
    tap(make->objMark[20]->button);
    tap(make->uiToggle);
    tap(make->btnCreate);
    answer("Create the guild Cranes?");
    ASSERT_EQ(shown(), "guild ");
    EXPECT_EQ(info()->labelGuildName->text(), "Cranes");
    EXPECT_EQ(info()->labelName->text(), player.record.szNickName.str());
    EXPECT_EQ(info()->labelNotice->text(), "歡迎!");
    EXPECT_EQ(info()->btnMng->label->text(), "Manage");
    EXPECT_TRUE(guild()->uiGuild->toggle[6]->isActive()) << "guild war page is available";
    EXPECT_EQ(user().nPoint[+ePOINT::GOLD], 2000);
    EXPECT_EQ(wornBy(own), "Cranes Icon_GM_21");

    // The search finds parts of names, and ignores case.
    const Json found = client.web("findmunpas", {{"munpaname", "crane"}})["munpas"];
    ASSERT_EQ(found.size(), 1u);
    const auto id = static_cast<uint32_t>(found[0]["munpaid"].toInt());
    // Join type 0 means that Mei is a member at once, without anyone's consent. The figure and the
    // member count below confirm it.
    EXPECT_EQ(
        client.ask<_PACKET_SERVER_CLIENT_JOIN_MUNPA>(_PACKET_CLIENT_SERVER_JOIN_MUNPA{.dwMunpaID = id})->nJoinType, 0);
    // Mei's figure may not be there yet, so it is checked before its guild is read.
    ASSERT_TRUE(waitFor([&] { return figureOf(mei) && wornBy(figureOf(mei)) == wornBy(own); }));
    // Opens the window again to get the new member count.
    guild()->OnClose(false);
    open();
    EXPECT_EQ(info()->labelMemberCount->text(), "2/30");
}

TEST_F(GuildTest, AppliesJoinsLeavesAndSearchesAgain)
{
    const uint32_t id = meiFounds("Herons2");
    open();
    Pilot::type("InterGuild.uiGuildSearch.uiInput", "herons2");
    tap(guild()->uiGuildSearch->btnGuildSearch);
    ASSERT_EQ(rows().size(), 1u);
    EXPECT_EQ(rows()[0]->labelJoinType->text(), "the leaders decide");
    tap(rows()[0]->btnJoin);
    answer("Do you want to join Herons2?");
    ASSERT_EQ(shown(), "guild ");
    EXPECT_EQ(info()->btnMng->label->text(), "Withdraw the application");
    tap(info()->btnMng);
    EXPECT_EQ(Pilot::text("MessagePopup.labelMessage"), "Do you want to withdraw your application?");
    // Button 2 leaves the question without withdrawing. The list of applicants below still has the
    // player.
    Pilot::press("MessagePopup.buttonDatas2.button");
    run(1);
    EXPECT_FALSE(info()->btnCheck->object()->isActive());
    EXPECT_FALSE(guild()->uiGuild->toggle[4]->isEnabled());
    std::string marks;
    // Collects the answers in a string, so that "off " proves a single call with false, and not
    // just that the last one was false.
    InterGuild::CheckBadgePath([&marks](bool isNew) { marks += isNew ? "on " : "off "; });
    run(1);
    EXPECT_EQ(marks, "off ") << "other pages hold the news";
    EXPECT_EQ(client.web("munpaawaitors", {{"munpaid", id}})["munpamembers"][0]["playerid"].toInt(), me);
    // Leaves the question open on purpose. Mei's approval then has to close it, because the player
    // is no longer an applicant.
    tap(info()->btnMng);
    ASSERT_TRUE(MessageBox::top());

    EXPECT_EQ(
        client
            .ask<_PACKET_SERVER_CLIENT_ALLOW_MUNPA>(_PACKET_CLIENT_SERVER_ALLOW_MUNPA{.dwMunpaID = id, .nMemberID = me})
            ->nReturnCode,
        1);
    EXPECT_TRUE(waitFor([&] { return wornBy(own) == "Herons2 Icon_GM_21"; }, 5));
    run(1);
    EXPECT_FALSE(MessageBox::top()) << "the open question no longer fits";
    const auto chat = window<InterChattingMini>(NGType::ChattingMini);
    EXPECT_TRUE(chat->toggleTab[+eCHATTYPE::CHATTYPE_MUNPA]->isEnabled());
    EXPECT_EQ(user().MunpaData.nLevel, 1);
    EXPECT_EQ(info()->btnMng->label->text(), "Leave the guild");
    EXPECT_TRUE(info()->btnCheck->object()->isActive());
    EXPECT_TRUE(guild()->uiGuild->toggle[4]->isEnabled());
    EXPECT_EQ(wornBy(own), "Herons2 Icon_GM_21");

    tap(info()->btnMng);
    answer("Do you want to leave this guild?");
    ASSERT_EQ(shown(), "search ");
    EXPECT_EQ(wornBy(own), "");
    EXPECT_EQ(player.record.MunpaData.dwMunpaID, 0u);
    tap(guild()->uiGuildSearch->btnUpdate);
    // The earlier search for herons2 found one guild. Four rows show that the update does not use
    // that text any more.
    EXPECT_EQ(rows().size(), 4u) << "with the three NPC guilds";
}

/// Checks the notices that the player receives while the guild window is closed.
TEST_F(GuildTest, NotifiesApplicantAndLeadersInChat)
{
    // Returns the newest chat line without markup, or "" if there is none. It clears the chat
    // afterwards, so the next call sees just what came in between.
    const auto last = [] {
        run(2);
        const auto& lines = InterChattingMini::Filtered();
        const std::string text = lines.empty() ? "" : stripMarkup(lines.back()->chatMessage.message);
        InterChattingMini::ClearChatData();
        return text;
    };
    // Applies and closes the window, then clears the chat so that the application itself leaves no
    // line for last(). It returns the id so that the first call can take a guild that is founded
    // in its argument, before the window opens.
    const auto apply = [&](uint32_t id) {
        open();
        tap(row("Egrets")->btnJoin);
        answer("Do you want to join Egrets?");
        guild()->OnClose(false);
        InterChattingMini::ClearChatData();
        return id;
    };
    const uint32_t egrets = apply(meiFounds("Egrets"));
    EXPECT_EQ(client.all<_PACKET_BROADCAST_PLAYER_CHAT>().size(), 1u) << "elder is notified";
    EXPECT_EQ(client.web("checkmunpamembers", {{"munpaid", egrets}})["returncode"].toInt(), 2);
    // The player is still an applicant, so this is a rejection.
    EXPECT_EQ(meiRemovesMe(egrets), 1);
    EXPECT_EQ(last(), "The guild Egrets has not let you in.");
    apply(egrets);
    open();
    tap(info()->btnMng);
    answer("Do you want to withdraw your application?");
    guild()->OnClose(false);
    EXPECT_EQ(last(), "") << "no notice of the player's own action";
    apply(egrets); // after two withdrawn applications, a waiting time of one minute applies
    // The message is still on screen after apply() has closed the guild window.
    answer("You have to wait before you can join again.", false);
    // One second more than the waiting time.
    run(61);
    apply(egrets);
    // Uses send() and not ask(), since last() waits for the effect anyway.
    client.send(_PACKET_CLIENT_SERVER_ALLOW_MUNPA{.dwMunpaID = egrets, .nMemberID = me});
    EXPECT_EQ(last(), "Egrets has let you in: you are a member of the guild now.");
    // The player joined last, so pop_back() takes out the player. This happens on the server
    // without a removal request, and showGuild() passes the new state on.
    server::Guilds::of(service).find(egrets)->members.pop_back();
    server::showGuild(player);
    EXPECT_EQ(last(), "You are no longer in the guild Egrets.");
    open();
    tap(row("茶館")->btnJoin);
    answer("Do you want to join 茶館?");
    // The player becomes an elder of the NPC guild in this second. The button then opens the
    // management popup, so leaving takes one more tap than for a plain member.
    run(1);
    tap(info()->btnMng);
    tap(info()->_popupMng->btnBreakUp);
    answer("Do you want to leave this guild?");
    guild()->OnClose(false);
    EXPECT_EQ(last(), "") << "no notice of the player's own action";
    apply(egrets);
    client.send(_PACKET_CLIENT_SERVER_ALLOW_MUNPA{.dwMunpaID = egrets, .nMemberID = me});
    // Throws away the notice of the admission, which would otherwise be read as the next one.
    last();

    // The player is an elder now, and another player applies.
    server::Guild& guild = *server::Guilds::of(service).find(egrets);
    // Here `guild` is the server's own record and hides the helper guild(). The lambdas above
    // still use the helper, as they were written before it.
    guild.find(me)->grade = eMUNPAGRADE::eMUNPAGRADE_SENIOR;
    server::showGuild(service, guild);
    run(1);
    PlainClient gao(service);
    gao.enter("Gao");
    gao.send(_PACKET_CLIENT_SERVER_JOIN_MUNPA{.dwMunpaID = egrets});
    EXPECT_TRUE(last().starts_with("Gao wants to join your guild."));
    // Takes back Gao's application, so that he can apply a second time. The second notice has the
    // same text as the first and must appear all the same.
    server::leaveGuild(service, guild, gao.service.player("Gao")->record.dwPlayerID);
    service.setNow(service.now() + TimeSpan::days(1));
    gao.send(_PACKET_CLIENT_SERVER_JOIN_MUNPA{.dwMunpaID = egrets});
    EXPECT_TRUE(last().starts_with("Gao wants to join your guild.")) << "notified of each new application";
    client.web("invitefriends", {{"playerid", mei.record.dwPlayerID}, {"friendids", std::to_string(me)}});
    EXPECT_TRUE(last().starts_with("Mei wants to be your friend")) << "earlier notice does not block this one";
}

TEST_F(GuildTest, RemovedOrRejectedPlayerSeesSearch)
{
    const uint32_t id = meiFounds("Egrets");
    // The first round rejects an applicant, the second one removes a member. The order matters: a
    // rejection lets the player apply again at once, a removal does not.
    for (const bool wasMember : {false, true}) {
        open();
        ASSERT_TRUE(row("Egrets"));
        tap(row("Egrets")->btnJoin);
        answer("Do you want to join Egrets?");
        // Opens the question about the application or the membership and closes the window over
        // it. The removal has to take the question away too.
        tap(info()->btnMng);
        EXPECT_TRUE(MessageBox::top());
        guild()->OnClose(false);
        if (wasMember)
            client.ask<_PACKET_SERVER_CLIENT_ALLOW_MUNPA>(
                _PACKET_CLIENT_SERVER_ALLOW_MUNPA{.dwMunpaID = id, .nMemberID = me});
        EXPECT_EQ(meiRemovesMe(id), 1);
        run(1);
        EXPECT_FALSE(MessageBox::top()) << "no application left to withdraw";
        open();
        EXPECT_EQ(shown(), "search ");
        EXPECT_EQ(user().MunpaData.dwMunpaID, 0u);
        guild()->OnClose(false);
    }

    // A removed member has to wait for a day before joining again.
    open();
    tap(row("Egrets")->btnJoin);
    answer("Do you want to join Egrets?");
    // The server refuses the request after the question was answered, so two popups follow each
    // other.
    answer("You have to wait before you can join again.", false);
    service.setNow(service.now() + TimeSpan::days(1));
    tap(row("Egrets")->btnJoin);
    answer("Do you want to join Egrets?");
    client.ask<_PACKET_SERVER_CLIENT_ALLOW_MUNPA>(_PACKET_CLIENT_SERVER_ALLOW_MUNPA{.dwMunpaID = id, .nMemberID = me});
    run(1);
    // This time the removal comes while the member page is open. The window has to go to the
    // search, without an error popup from the page that no longer has a guild.
    tap(guild()->uiGuild->toggle[4]);
    run(1);
    ASSERT_TRUE(guild()->uiGuild->member->object()->isActive());
    EXPECT_EQ(meiRemovesMe(id), 1);
    run(1);
    EXPECT_EQ(shown(), "search ");
    EXPECT_EQ(user().MunpaData.dwMunpaID, 0u);
    EXPECT_FALSE(Pilot::find("MessagePopup")) << Pilot::text("MessagePopup.labelMessage");
}

TEST_F(GuildTest, RemovesDissolvedGuildFromSearch)
{
    const uint32_t id = meiFounds("Egrets");
    open();
    Pilot::type("InterGuild.uiGuildSearch.uiInput", "e");
    tap(guild()->uiGuildSearch->btnGuildSearch);
    // The letter e matches Egrets, Herons and Red Gate, but not 茶館, so this is 3. After the
    // dissolution 2 remain. If the search text got lost, 茶館 would come in and the number would
    // stay 3.
    const size_t found = rows().size();
    // The list on screen still has the guild, so the player can tap a row that the server no
    // longer knows.
    client.ask<_PACKET_SERVER_CLIENT_UNREGIST_MUNPA>(_PACKET_CLIENT_SERVER_UNREGIST_MUNPA{.dwMunpaID = id});
    tap(row("Egrets")->btnJoin);
    answer("Do you want to join Egrets?");
    answer("There is no such guild.", false);
    EXPECT_FALSE(row("Egrets"));
    EXPECT_EQ(rows().size(), found - 1) << "keeps the search text";
}

TEST_F(GuildTest, UpdatesWindowAfterReturnFromAnother)
{
    const uint32_t id = meiFounds("Egrets");
    const auto comeBack = [] {
        Finger::key(Key::Back);
        run(1);
    };
    open();
    tap(row("Egrets")->btnJoin);
    answer("Do you want to join Egrets?");
    // The mail window now covers the guild window, and the approval arrives meanwhile. Coming back
    // must show the membership and not the application.
    Pilot::openWindow("Mail");
    client.ask<_PACKET_SERVER_CLIENT_ALLOW_MUNPA>(_PACKET_CLIENT_SERVER_ALLOW_MUNPA{.dwMunpaID = id, .nMemberID = me});
    run(1);
    comeBack();
    ASSERT_EQ(shown(), "guild ");
    EXPECT_EQ(info()->btnMng->label->text(), "Leave the guild");

    // The same in the other direction: the player is removed while the shop covers the guild page.
    tap(info()->btnShop);
    run(1);
    EXPECT_EQ(meiRemovesMe(id), 1);
    run(1);
    comeBack();
    EXPECT_EQ(shown(), "search ");
}

TEST_F(GuildTest, UpdatesWindowAfterJoinAndReconnect)
{
    open();
    tap(row("茶館")->btnJoin);
    answer("Do you want to join 茶館?");
    ASSERT_EQ(shown(), "guild ");
    EXPECT_TRUE(guild()->uiGuild->toggle[6]->isActive());
    EXPECT_TRUE(guild()->uiGuild->toggle[6]->isEnabled());

    service.dropConnections();
    server::Guilds& all = server::Guilds::of(service);
    // The player leaves on the server while the connection is down. The client can learn of it
    // just from what it gets after the reconnect.
    server::leaveGuild(service, *all.byName("茶館"), me);
    EXPECT_TRUE(waitFor([] { return shown() == "search "; }));
    // Looks a second time, in case a later reply brings the guild page back.
    run(1);
    EXPECT_EQ(shown(), "search ");
    EXPECT_EQ(wornBy(own), "");
}

TEST_F(GuildTest, RejoiningAllowsNoSecondAttendance)
{
    constexpr uint32_t teaHouse = 1;
    // Joins and then attends. The result is true if the server accepted the attendance.
    const auto signsIn = [&] {
        client.ask<_PACKET_SERVER_CLIENT_JOIN_MUNPA>(_PACKET_CLIENT_SERVER_JOIN_MUNPA{.dwMunpaID = teaHouse});
        return client.ask<_PACKET_SERVER_CLIENT_ATTEND_MUNPA>(_PACKET_CLIENT_SERVER_ATTEND_MUNPA{})->nReturnCode > 0;
    };
    EXPECT_TRUE(signsIn());
    // Mei leaves by removing herself: the member id is her own.
    client.ask<_PACKET_SERVER_CLIENT_KICKOUT_MUNPA>(
        _PACKET_CLIENT_SERVER_KICKOUT_MUNPA{.dwMunpaID = teaHouse, .nMemberID = static_cast<int32_t>(her)});
    EXPECT_FALSE(signsIn());
    // Attendance is kept for the day after a member has left. A 0 would mean that it was lost, and
    // a 2 that it was counted twice.
    EXPECT_EQ(client.web("munpaattend", {{"munpaid", teaHouse}})["currattend"].toInt(), 1);
}

TEST_F(GuildTest, RemovesDepartedMembersFromMap)
{
    constexpr uint32_t teaHouse = 1;
    // Reads the positions that the client keeps for the map, so this is the player's view and not
    // the server's.
    const auto seesHer = [this] { return entities->_guildMemberPos.contains(her); };
    const auto join = [&](PlainClient& who) {
        who.send(_PACKET_CLIENT_SERVER_JOIN_MUNPA{.dwMunpaID = teaHouse});
        run(2);
    };
    join(client);
    open();
    tap(row("茶館")->btnJoin);
    answer("Do you want to join 茶館?");
    guild()->OnClose(false);
    run(2);
    ASSERT_TRUE(seesHer());
    // Mei goes offline but stays a member, which is why she is back on the map below after
    // entering, without joining again.
    service.disconnect(client.connection);
    run(1);
    EXPECT_FALSE(seesHer());

    PlainClient again(service);
    again.enter("Mei");
    run(2);
    ASSERT_TRUE(seesHer());
    // This time she leaves the guild but stays online. Both ways have to clear her position.
    again.send(_PACKET_CLIENT_SERVER_KICKOUT_MUNPA{.dwMunpaID = teaHouse, .nMemberID = static_cast<int32_t>(her)});
    run(1);
    EXPECT_FALSE(seesHer());
    join(again);
    ASSERT_TRUE(seesHer());
    server::leaveGuild(service, server::Guilds::of(service).get(teaHouse), me);
    run(1);
    // When the player leaves, the positions of all members have to go, and not just Mei's.
    EXPECT_TRUE(entities->_guildMemberPos.empty());
}

/// Opens the page of another guild from the guild search, and then with OpenGuildInfo(), as a ranking does.
TEST_F(GuildTest, ViewingAnotherGuildChangesNothing)
{
    open();
    tap(row("Red Gate")->btnInfo);
    ASSERT_EQ(shown(), "guild ");
    EXPECT_EQ(info()->labelGuildName->text(), "Red Gate");
    EXPECT_FALSE(info()->btnMng->object()->isActive());
    EXPECT_FALSE(guild()->uiGuild->toggle[2]->isEnabled());
    // With true, OnClose() goes one step back: from the guild page to the search, and from there
    // out of the window. With false it closes the window at once.
    guild()->OnClose(true);
    run(1);
    EXPECT_EQ(shown(), "search ");
    guild()->OnClose(true);
    EXPECT_FALSE(guild()->IsOpened());

    // The window is closed here, so there was no search before this page. Going back still has to
    // lead to a search that works.
    guild()->OpenGuildInfo(3);
    run(1);
    guild()->OnClose(true);
    run(1);
    tap(guild()->uiGuildSearch->btnGuildCreate);
    EXPECT_EQ(shown(), "make ");
    guild()->OnClose(true);
    run(1);

    tap(row("茶館")->btnJoin);
    answer("Do you want to join 茶館?");
    run(1); // until the player becomes an elder
    // Remembers the gold of the player's own guild. Viewing another guild must fill the page, but
    // not overwrite the user's guild data.
    const int32_t gold = user().MunpaData.nGold;
    guild()->OnClose(false);
    guild()->OpenGuildInfo(3);
    run(1);
    EXPECT_EQ(info()->labelGold->text(), "15,800");
    EXPECT_EQ(user().MunpaData.nGold, gold);
    EXPECT_FALSE(guild()->uiGuild->toggle[3]->isEnabled());
    tap(guild()->uiGuild->toggle[4]);
    run(1);
    const auto general = guild()->uiGuild->member->uiTable->object()->getAllBelow<UIGuildMemberItem>()[0];
    EXPECT_EQ(general->labelLastTime->text(), "Villager");
    tap(general->btnInfo); // an NPC without a profile
    EXPECT_EQ(Pilot::text("MessagePopup.labelMessage"), "There is no such character.");
    Pilot::press("MessagePopup.buttonDatas0.button");
    guild()->OnClose(false);
    // Opens the player's own guild again. The dungeon page was disabled for the other guild a
    // moment ago and must not stay so.
    guild()->OpenGuildDungeon();
    run(1);
    EXPECT_TRUE(guild()->uiGuild->toggle[3]->isEnabled());
    EXPECT_TRUE(guild()->uiGuild->toggle[3]->value());
}

TEST_F(GuildTest, ShowsKnownDataWithoutReply)
{
    // The search gets no reply the first time; the update button asks again.
    service.script("findmunpas", server::drop());
    open();
    ASSERT_EQ(shown(), "search ");
    tap(guild()->uiGuildSearch->btnUpdate);
    service.script("munpa", server::drop());
    tap(row("茶館")->btnInfo);
    run(1);
    // Passes the popup's own text as the expected one, so any wording is accepted and just the
    // button counts.
    answer(Pilot::text("MessagePopup.labelMessage")); // repeats the request
    run(2);
    EXPECT_EQ(info()->labelGuildName->text(), "茶館");
    guild()->OnClose(true);
    run(1);

    // Dissolves the guild on the server while its row is still shown. Unlike a missing reply, this
    // answer is final: the row has to disappear.
    server::Guilds::of(service).dissolve(service, *server::Guilds::of(service).byName("Herons"));
    tap(row("Herons")->btnInfo);
    run(1);
    EXPECT_EQ(Pilot::text("MessagePopup.labelMessage"), "No such guild was found.");
    Pilot::press("MessagePopup.buttonDatas0.button");
    ASSERT_EQ(shown(), "search ");
    EXPECT_FALSE(row("Herons"));

    // Refuses just the refresh that follows the joining. The page must show the data that is
    // already known and not stay empty.
    service.script<_PACKET_CLIENT_SERVER_REFRESH_MUNPA>(server::refuse(ErrorCode::ERROR_MUNPA_NOT_EXIST));
    tap(row("茶館")->btnJoin);
    answer("Do you want to join 茶館?");
    EXPECT_TRUE(info()->object()->isActive());
    EXPECT_EQ(info()->labelMemberCount->text(), "4/30");
}

TEST_F(GuildTest, GuildWarNeedsGuild)
{
    Pilot::openWindow("ArenaList");
    Pilot::press("InterArenaList.arenas.Guilds.OnClick");
    run(0.3);
    // The fixture gives the player no guild, so the tap has to end in this message.
    EXPECT_EQ(Pilot::text("MessagePopup.labelMessage"), "You need a guild for that.");
}

/// Given: the guild search closes before the reply.
TEST_F(GuildTest, JoinsGuildThatWasTapped)
{
    open();
    service.lag = 1;
    tap(row("Herons")->btnJoin);
    // Pressed without answer(), which would wait for a second before the search closes.
    Pilot::press("MessagePopup.buttonDatas1.button");
    guild()->uiGuildSearch->OnClose();
    run(4);
    service.lag = 0;
    run(1);
    // Herons has id 2. The player is an applicant there, so the request went out for the row that
    // was tapped, although the search was gone before the reply.
    EXPECT_EQ(user().MunpaData.dwMunpaID, 2u);
    EXPECT_TRUE(GameData::Inst()->bIsGuildGrade(eMUNPAGRADE::eMUNPAGRADE_AWAITER));
    EXPECT_EQ(info()->labelGuildName->text(), "Herons");
}

TEST_F(GuildTest, ClosedPagesStayClosedAfterLateReply)
{
    open();
    tap(row("茶館")->btnJoin);
    answer("Do you want to join 茶館?");
    service.lag = 1;
    info()->UpdateData();
    run(2.5); // the guild has arrived, its refreshed record has not
    // Changes the page while the info page still waits. The late reply must not bring that page
    // back over the member page.
    tap(guild()->uiGuild->toggle[4]);
    run(3);
    EXPECT_FALSE(info()->object()->isActive());
    // Goes back to the info page and closes the window right away, so that what is still on its
    // way arrives at a closed window.
    tap(guild()->uiGuild->toggle[0]);
    guild()->OnClose(false);
    run(3);
    service.lag = 0;
    EXPECT_FALSE(guild()->IsOpened());
    EXPECT_EQ(shown(), "");
}

/// Given: no other player is a member of the NPC guild yet.
TEST_F(GuildTest, FirstMemberOfNpcGuildBecomesElder)
{
    constexpr uint32_t teaHouse = 1;
    constexpr int32_t wine = 5401, yesterday = 60;
    open();
    service.script("munpaawaitors", server::drop()); // would show that the player is an elder; the window asks again
    tap(row("茶館")->btnJoin);
    answer("Do you want to join 茶館?");
    // Mei joins second. The grade check below shows that the post of elder goes to the first
    // player alone.
    client.ask<_PACKET_SERVER_CLIENT_JOIN_MUNPA>(_PACKET_CLIENT_SERVER_JOIN_MUNPA{.dwMunpaID = teaHouse});
    run(2);
    EXPECT_EQ(info()->btnMng->label->text(), "Manage");
    EXPECT_EQ(info()->labelName->text(), "Aunt Ning") << "the NPC stays master";
    guild()->OnClose(false);
    Pilot::openWindow("Mail");
    run(1);
    const auto mails = window<InterMail>(NGType::Mail)->uiMail->uiTable->object()->getAllBelow<UIMailItem>();
    EXPECT_TRUE(std::ranges::any_of(mails, [](const auto& mail) {
        return mail->labelTitle->text() == "Aunt Ning" &&
               mail->labelInfo->text().starts_with("From today on, the elder of our guild is you.");
    }));
    window<InterMail>(NGType::Mail)->OnClose(false);
    EXPECT_EQ(mei.record.MunpaMemberData.eMunpaGrade, eMUNPAGRADE::eMUNPAGRADE_NORMAL);

    // Goes through the management popup to the level popup and confirms there. The elder can do
    // this although the NPC is still master.
    const auto raise = [&] {
        tap(info()->btnMng);
        tap(info()->_popupMng->btnLevelUp);
        tap(info()->_popupMng->_popupLevelUp->btnLevelUp);
        run(1);
    };
    open();
    raise();
    answer("Your guild needs more points.", false);
    // Closes the level popup, which would otherwise lie over the buttons that the loop taps.
    tap(info()->_popupMng->_popupLevelUp->btnClose);
    // Collects what the guild needs for its next level. On each day the player attends, takes the
    // reward for the day before and donates everything.
    for (int day = 0; day < 7; ++day) {
        for (server::Player* const each : {&player, &mei}) each->point(ePOINT::GOLD) += 2000;
        player.tellCurrencies();
        open();
        tap(info()->btnCheck);
        run(1);
        const auto attend = window<InterGuildAttend>(NGType::GuildAttend);
        const auto& take = attend->uiCondtion->btnReceive;
        // The reward is for the attendance of the day before, so there is nothing to take on day
        // 0.
        EXPECT_EQ(take->isEnabled(), day > 0);
        if (day > 0) {
            tap(take);
            Pilot::press("MessagePopup.buttonDatas0.button");
            run(1);
            // Exactly 60 on each of these days: btnMax donated all points of the previous day, so
            // nothing adds up to 120.
            EXPECT_EQ(user().nPoint[+ePOINT::MUNPAPOINT], yesterday);
            tap(info()->btnPoint);
            run(0.5);
            tap(info()->_popupPoint->btnMax);
            tap(info()->_popupPoint->btnOk);
            run(1);
        } else {
            attend->OnClose(false);
        }
        tap(info()->btnGold);
        run(0.5);
        tap(info()->_popupGold->btnMax);
        tap(info()->_popupGold->btnOk);
        run(1);
        // Mei does the same by packets: she attends, takes the reward and then donates the 60
        // points from it. The order matters, since the points come from the reward.
        client.send(_PACKET_CLIENT_SERVER_ATTEND_MUNPA{});
        client.send(_PACKET_REQUEST_MUNPA_REWARD_ATTEND{});
        client.send(_PACKET_CLIENT_SERVER_DONATE_MUNPA_POINT{.nPoint = yesterday});
        guild()->OnClose(false);
        // The day changes with the window closed. The next round opens it again and so starts with
        // the new day's data.
        service.setNow(service.now() + TimeSpan::days(1));
        run(2);
    }
    open();
    // The same steps that were refused before the seven days have to succeed now.
    raise();
    EXPECT_EQ(info()->labelGrade->text(), "Lv. 3");
    tap(guild()->uiGuild->toggle[5]);
    run(1);
    tap(guild()->uiGuild->skill->btnLevelUp);
    run(1);
    EXPECT_EQ(guild()->uiGuild->skill->labelLevel->text(), "Level 1");
    server::Guild& house = server::Guilds::of(service).get(teaHouse);
    // Checks the server as well, so that the level on the page is not just the client's own guess.
    EXPECT_EQ(house.skills.size(), 1u);

    // The elder distributes items from the guild dungeon.
    server::GuildStorage::of(service, house)
        .add(player, wine, 1, eMUNPA_STORAGE_GET_STRING::eMUNPA_STORAGE_GET_STRING_DUNGEON);
    Pilot::openWindow("GuildStorage");
    run(2);
    const auto storage = window<InterGuildStorage>(NGType::GuildStorage)->uiGuildStorage;
    tap(storage->uiGuildStorageInventory->GetSlot(InterGuildStorage::items.begin()->first));
    run(0.5);
    tap(storage->uiGuildStorageInventory->uiItemInfo->buttons[0]);
    // With a single piece there is no amount to choose: the list of receivers appears without the
    // amount window that handing out several pieces goes through.
    run(1);
    EXPECT_TRUE(storage->uiGuildStorageReward->isActive());
    // The two are the player and Mei.
    EXPECT_EQ(storage->uiGuildStorageReward->listSort.size(), 2u) << "NPCs get no share";
}

/*
 * Plays through guild membership and management by tapping the widgets of the guild window, then
 * checks both what the window shows and what the server holds. The fixture founds a guild and
 * hands it to the client. A test opens the window, picks a page, acts, and lets run() pass so that
 * replies can arrive. The client's copy is read through user(), the server's state through
 * player.record, mei.record and guild(), and the two can differ. Requests through Mei's client or
 * direct edits of guild() change the server behind the window's back, which several tests use to
 * make its contents outdated.
 */
#include "engine/Json.h"
#include "features/guild/InterGuild.h"
#include "features/guild/InterGuildAttend.h"
#include "features/guild/UIGuildHistory.h"
#include "features/guild/UIGuildInfo.h"
#include "features/guild/UIGuildMember.h"
#include "features/social/InterChattingMini.h"
#include "net/protocol/packets/Guild.h"
#include "player/User.h"
#include "WithGuild.h"

using enum eMUNPAGRADE;

/// Guild members and management. The player is the master. Mei is a member, and has her own client.
class GuildMembersTest : public WithGuild
{
protected:
    // Initialised after the WithGuild base, so both players have entered by then.
    const uint32_t me = player.record.dwPlayerID, her = mei.record.dwPlayerID;

    // Amounts are set on the server first and then told to the client. The merit points are
    // cleared after found(), so that tests can expect exact sums, such as 60 after one reward.
    GuildMembersTest()
    {
        for (server::Player* const each : {&player, &mei}) each->point(ePOINT::GOLD) = 20000;
        player.point(ePOINT::CASH) = 500;
        player.tellCurrencies();
        player.addExperience(20000);
        found({.mark = "Icon_GM_05"});
        player.record.nPoint[+ePOINT::MUNPAPOINT] = 0;
        know();
        run(1);
    }

    // Gives an empty string when no message is shown, so that a comparison fails with a readable
    // result.
    static std::string said()
    {
        const auto message = shownWindow<InterMessage>(NGType::Message);
        return message ? message->labelMessage->text() : "";
    }
    static Ref<InterGuild> open()
    {
        Pilot::openWindow("Guild");
        run(1);
        return window<InterGuild>(NGType::Guild);
    }
    // Looks the window up afresh on each call and does not check for null, so open() has to come
    // first. The same holds for info(), openPage(), rows() and history().
    static Ref<UIGuild> pages() { return window<InterGuild>(NGType::Guild)->uiGuild; }
    static Ref<UIGuildInfo> info() { return pages()->info; }
    // The index is that of the toggle: 0 is the guild's info, 2 the history, 4 the members. The
    // wait lets the page receive its data.
    static void openPage(size_t page)
    {
        tap(pages()->toggle[page]);
        run(1);
    }
    // Members and applicants share this table. Which of them it returns depends on the toggle last
    // tapped on the member page.
    static std::vector<Ref<UIGuildMemberItem>> rows()
    {
        return pages()->member->uiTable->object()->getAllBelow<UIGuildMemberItem>();
    }
    // Returns null for an unknown name, which tests use to check that somebody is gone. Look a row
    // up again after each reload instead of keeping it.
    static Ref<UIGuildMemberItem> row(const std::string& name)
    {
        const auto all = rows();
        const auto found = std::ranges::find(all, name, [](const auto& row) { return row->labelName->text(); });
        return found == all.end() ? nullptr : *found;
    }
    // Checks the question before agreeing to it with the second button. Plain messages are
    // dismissed with the first one, buttonDatas0.
    static void answer(const std::string& question)
    {
        EXPECT_EQ(Pilot::text("MessagePopup.labelMessage"), question);
        Pilot::press("MessagePopup.buttonDatas1.button");
        run(1);
    }
    /// Returns the guild log of the selected tab, newest first: "Mei gave 9,000 gold.".
    static std::vector<std::string> history()
    {
        std::vector<std::string> lines;
        // Reads the data behind the grid, not its widgets. The cast to a reference throws if an
        // entry has another type, which fails the test.
        for (const auto& data : pages()->history->uiGrid->DataList()) {
            const auto& line = dynamic_cast<const UIGuildHistoryData&>(*data);
            // Lines about the guild as a whole have no name, and get no leading space: "The guild
            // has reached level 2."
            lines.push_back(line.szName.str() + (line.szName.empty() ? "" : " ") + line.szText);
        }
        return lines;
    }
};

// Follows the points through two days: each member is rewarded with 60 and donates it, the guild
// then has 120, and the rise to level 2 takes 100 of them.
TEST_F(GuildMembersTest, AttendanceAndDonationsRaiseGuildLevel)
{
    open();
    EXPECT_EQ(info()->labelGradePer->text(), "0%");
    tap(info()->btnCheck);
    run(1);
    EXPECT_NE(info()->labelGradePer->text(), "0%");
    const auto attend = window<InterGuildAttend>(NGType::GuildAttend);
    ASSERT_TRUE(attend->IsOpened());
    EXPECT_EQ(attend->uiCondtion->labelCurrentCount->text(), "1 / 2");
    EXPECT_FALSE(attend->uiCondtion->btnReceive->isEnabled()) << "no attendance yesterday";
    attend->OnClose(false);
    // Checking in also advances a quest in the client's own list, which then waits for its reward
    // to be collected.
    constexpr int32_t activity = 11015;
    const auto task = std::ranges::find(user().QuestData, activity, &_QUEST_DATA::nQuestID);
    ASSERT_NE(task, user().QuestData.end());
    EXPECT_EQ(task->eQuestState, eQUESTSTATE::QUESTSTATE_REWARD);
    // Mei checks in through her own client. A second time on the same day gets a negative code.
    EXPECT_EQ(client.ask<_PACKET_SERVER_CLIENT_ATTEND_MUNPA>(_PACKET_CLIENT_SERVER_ATTEND_MUNPA{})->nReturnCode, 1);
    EXPECT_LT(client.ask<_PACKET_SERVER_CLIENT_ATTEND_MUNPA>(_PACKET_CLIENT_SERVER_ATTEND_MUNPA{})->nReturnCode, 0);

    // The next day, both members get the attendance reward. Together it is enough for the second level.
    service.setNow(service.now() + TimeSpan::days(1));
    open();
    // The player has no merit points yet, so there is nothing to donate.
    EXPECT_FALSE(info()->btnPoint->isEnabled());
    attend->OnOpen();
    run(1);
    EXPECT_EQ(attend->uiCondtion->labelYesterdayCount->text(), "2 / 2");
    tap(attend->uiCondtion->btnReceive);
    Pilot::press("MessagePopup.buttonDatas0.button");
    run(1);
    EXPECT_EQ(user().nPoint[+ePOINT::MUNPAPOINT], 60);
    EXPECT_FALSE(attend->IsOpened());
    // The window closed itself after the reward, so it has to be opened again to try a second
    // time.
    attend->OnOpen();
    run(1);
    tap(attend->uiCondtion->btnReceive);
    EXPECT_EQ(said(), "You have had this reward.");
    attend->OnClose(false);
    // Mei's reward is separate from the player's. She gets it once, then donates all of it, which
    // is the first half of the 120 points below.
    EXPECT_EQ(client.ask<_PACKET_RESPONSE_MUNPA_REWARD_ATTEND>(_PACKET_REQUEST_MUNPA_REWARD_ATTEND{})->nMunpaPoint, 60);
    EXPECT_EQ(client.ask<_PACKET_RESPONSE_MUNPA_REWARD_ATTEND>(_PACKET_REQUEST_MUNPA_REWARD_ATTEND{})->nReturnCode,
              ErrorCode::ERROR_MUNPA_ATTEND_ALEADY_REWARD);
    client.ask<_PACKET_SERVER_CLIENT_DONATE_MUNPA_POINT>(_PACKET_CLIENT_SERVER_DONATE_MUNPA_POINT{.nPoint = 60});

    tap(info()->btnPoint);
    run(0.5);
    const Ref<UIGuildMenu7> points = info()->_popupPoint;
    // Adding 100 stops at the 60 points that the player owns.
    tap(points->btnInc_100);
    EXPECT_EQ(points->nAmount, 60);
    // One coin for ten points: 60 / 10 = 6.
    EXPECT_EQ(points->labelAcquire->text(), "You get 6 guild coins.");
    tap(points->btnOk);
    run(1);
    EXPECT_FALSE(points->object()->isActive());
    EXPECT_EQ(info()->labelPoint->text(), "120");
    // Six of these coins come from the donation, so the player had earned 30 before it.
    EXPECT_EQ(user().nPoint[+ePOINT::MUNPAGOLD], 36);

    tap(info()->btnGold);
    run(0.5);
    const Ref<UIGuildMenu8> gold = info()->_popupGold;
    EXPECT_EQ(gold->maxCount, 9000);
    // Taking 1000 away stops at 1, so an empty donation cannot be chosen.
    tap(gold->btnDec_1000);
    EXPECT_EQ(gold->nAmount, 1);
    tap(gold->btnMax);
    const int32_t purse = user().nPoint[+ePOINT::GOLD];
    tap(gold->btnOk);
    run(1);
    EXPECT_EQ(user().nPoint[+ePOINT::GOLD], purse - 9000);
    // The daily limit of 9,000 is used up, so the same dialog now offers nothing.
    tap(info()->btnGold);
    run(0.5);
    EXPECT_EQ(gold->labelDonate->text(), "You have given all that you can for today.");
    EXPECT_FALSE(gold->btnOk->isEnabled());
    service.setNow(service.now() + TimeSpan::days(1));
    // The dialog works out its limit when it opens, so it is closed and opened again after the
    // change of day.
    tap(gold->btnClose);
    tap(info()->btnGold);
    run(0.5);
    EXPECT_EQ(gold->maxCount, 9000);
    tap(gold->btnClose);

    tap(info()->btnMng);
    tap(info()->_popupMng->btnLevelUp);
    tap(info()->_popupMng->_popupLevelUp->btnLevelUp);
    run(1);
    EXPECT_EQ(info()->labelGrade->text(), "Lv. 2");
    // The new level must reach the records of the other members too, not just the guild.
    EXPECT_EQ(mei.record.MunpaData.nLevel, 2);
    // 120 points less the 100 that the level costs.
    EXPECT_EQ(guild().points, 20);

    const auto rise = info()->_popupMng->_popupLevelUp;
    tap(info()->btnMng);
    // Changes the client's copy alone, to see the dialog at the highest level. The server's guild
    // stays at level 2.
    user().MunpaData.nLevel = 10;
    tap(info()->_popupMng->btnLevelUp);
    EXPECT_EQ(rise->labelHighest->text(), "No guild gets beyond level 10.");
    // Both have to be false: the button is disabled, and the preview of the next level is hidden.
    EXPECT_FALSE(rise->btnLevelUp->isEnabled() || rise->labelAfter->object()->isActive());
    tap(rise->btnClose);

    openPage(2);
    const std::string own = player.record.szNickName.str();
    // Read from the end: the check-ins, Mei's donation before the player's, the gold, then the
    // three lines that a single level-up writes.
    EXPECT_EQ(history(), (std::vector<std::string>{
                             "The guild has reached level 2.", own + " has spent 100 of the guild's points.",
                             own + " has spent 200 of the guild's gold.", own + " gave 9,000 gold.",
                             own + " raised the guild's points by 60.", "Mei raised the guild's points by 60.",
                             "Mei has checked in.", own + " has checked in."}));
    tap(pages()->history->toggle[2]);
    EXPECT_EQ(history().size(), 3u);
    // The chosen history tab must survive a visit to another page, so the count is still 3.
    tap(pages()->toggle[0]);
    openPage(2);
    EXPECT_EQ(history().size(), 3u);
}

// Takes two applicants through the member page: Feng is admitted and later removed, Gao is
// rejected. Then Mei rises to elder and to master, which leaves the player an ordinary member.
TEST_F(GuildMembersTest, AdmitsRejectsRemovesAndPromotesMembers)
{
    PlainClient his(service), third(service);
    const server::Player &feng = his.enter("Feng"), &gao = third.enter("Gao");
    // ask() returns the reply, so both applications are on the server before the window opens.
    for (PlainClient* const each : {&his, &third})
        each->ask<_PACKET_SERVER_CLIENT_JOIN_MUNPA>(_PACKET_CLIENT_SERVER_JOIN_MUNPA{.dwMunpaID = id});
    open();
    openPage(4);
    EXPECT_EQ(rows().size(), 2u);
    EXPECT_EQ(pages()->member->labelCount->text(), "2/30");
    tap(pages()->member->toggle[1]);
    run(1);
    ASSERT_TRUE(row("Feng") && row("Gao"));
    // A decided row stays in the list with disabled buttons until the next reload, and must keep
    // its place. Otherwise the next tap could hit another applicant.
    const auto place = row("Feng")->btnApprove->object()->worldPosition();
    tap(row("Feng")->btnApprove);
    run(1);
    EXPECT_FALSE(row("Feng")->btnApprove->isEnabled() || row("Feng")->btnReject->isEnabled());
    EXPECT_EQ(row("Feng")->btnApprove->object()->worldPosition(), place) << "list items must not move under the finger";
    EXPECT_EQ(pages()->member->labelCount->text(), "1");
    // Leaving the page and coming back reloads the list, which drops Feng. The applicants' tab
    // stays selected.
    openPage(0);
    openPage(4);
    EXPECT_FALSE(row("Feng"));
    tap(row("Gao")->btnReject);
    answer("Reject Gao?");
    EXPECT_FALSE(row("Gao")->btnReject->isEnabled());
    tap(pages()->member->btnUpdate);
    run(1);
    EXPECT_TRUE(pages()->member->labelEmptyMessage->object()->isActive());
    // The decisions must show in the applicants' own records: Feng has a grade, and Gao belongs to
    // no guild.
    EXPECT_EQ(feng.record.MunpaMemberData.eMunpaGrade, eMUNPAGRADE_NORMAL);
    EXPECT_EQ(gao.record.MunpaData.dwMunpaID, 0u);
    EXPECT_TRUE(third.web("findmunpas", {{"munpaname", "Cranes"}})["munpas"].size() == 1);

    tap(pages()->member->toggle[0]);
    run(1);
    ASSERT_EQ(rows().size(), 3u);
    // Evaluated anew after each tap. The first tap puts the highest level on top, which is the
    // player's thanks to the experience from the constructor, and the second reverses the order.
    const auto first = [] { return pages()->member->uiTable->items()[0]->get<UIGuildMemberItem>()->info().level; };
    tap(pages()->member->btnLevel);
    EXPECT_GT(first(), 1);
    tap(pages()->member->btnLevel);
    EXPECT_EQ(first(), 1);
    // Nobody can manage their own row.
    EXPECT_FALSE(row(player.record.szNickName.str())->btnMng->isEnabled());
    const auto menu = pages()->member->_popupMemeberMgr;
    tap(row("Feng")->btnMng);
    // Feng already has the lowest grade here, so there is nothing to take away.
    EXPECT_FALSE(menu->btnDeGrade->isEnabled());
    tap(menu->btnBanish);
    answer("Remove Feng from the guild?");
    EXPECT_EQ(rows().size(), 2u);
    EXPECT_EQ(feng.record.MunpaData.dwMunpaID, 0u);
    openPage(2);
    EXPECT_EQ(history().at(0), "Feng was removed from the guild by " + player.record.szNickName.str() + ".");
    openPage(4);
    // Having been removed does not keep Feng from applying to a guild right afterwards.
    EXPECT_EQ(his.ask<_PACKET_SERVER_CLIENT_JOIN_MUNPA>(_PACKET_CLIENT_SERVER_JOIN_MUNPA{.dwMunpaID = 1})->nReturnCode,
              1);

    tap(row("Mei")->btnMng);
    tap(menu->btnSubMandate);
    run(1);
    EXPECT_EQ(row("Mei")->labelGrade->text(), "Elder");
    tap(row("Mei")->btnMng);
    tap(menu->btnMandate);
    // The tap alone must change nothing. The player stays master until the question is answered.
    EXPECT_TRUE(GameData::Inst()->bIsGuildGrade(eMUNPAGRADE_MASTER)) << "needs a confirmation";
    answer("Hand your guild over to Mei? Only Mei can give it back.");
    EXPECT_EQ(row("Mei")->labelGrade->text(), "Master");
    EXPECT_FALSE(row("Mei")->btnMng->object()->isActive());
    EXPECT_TRUE(GameData::Inst()->bIsGuildGrade(eMUNPAGRADE_NORMAL));
    // Mei can write the notice because she is master now. The player sees it after the info page
    // is opened again.
    client.ask<_PACKET_RESPONSE_MODIFY_MUNPA_NOTICE>(_PACKET_REQUEST_MODIFY_MUNPA_NOTICE{.szNotice = "Tea at nine."});
    openPage(0);
    EXPECT_EQ(info()->labelName->text(), "Mei");
    EXPECT_EQ(info()->labelNotice->text(), "Tea at nine.");
    // The button that opens the management menu for a master lets an ordinary member leave.
    EXPECT_EQ(info()->btnMng->label->text(), "Leave the guild");

    // A removed player sees the guild search.
    openPage(4);
    client.ask<_PACKET_SERVER_CLIENT_KICKOUT_MUNPA>(
        _PACKET_CLIENT_SERVER_KICKOUT_MUNPA{.dwMunpaID = id, .nMemberID = static_cast<int32_t>(me), .nDroptype = 1});
    tap(pages()->member->btnUpdate);
    run(1);
    EXPECT_FALSE(pages()->object()->isActive());
}

// The applicant's row is loaded while the player is an ordinary member. After the promotion the
// same row must work without a reload.
TEST_F(GuildMembersTest, PromotedElderCanAdmitAtOnce)
{
    // Changes the grade on the server and has it sent out, as if another leader had decided it.
    const auto become = [&](eMUNPAGRADE grade) {
        guild().find(me)->grade = grade;
        server::showGuild(service, guild());
        run(2);
    };
    // Mei takes over first, so that the guild still has a master when the player is demoted.
    guild().find(her)->grade = eMUNPAGRADE_MASTER;
    become(eMUNPAGRADE_NORMAL);
    PlainClient his(service);
    his.enter("Feng");
    his.send(_PACKET_CLIENT_SERVER_JOIN_MUNPA{.dwMunpaID = id});
    open();
    openPage(4);
    tap(pages()->member->toggle[1]);
    run(1);
    tap(row("Feng")->btnApprove);
    EXPECT_EQ(said(), "Only the master and the elders of your guild can do this.");
    // Emptied so that a line found after the promotion can only be the new notice.
    InterChattingMini::ClearChatData();
    become(eMUNPAGRADE_SENIOR);
    ASSERT_FALSE(InterChattingMini::Filtered().empty()) << "elder is notified of applicants";
    tap(row("Feng")->btnApprove);
    run(1);
    EXPECT_EQ(guild().memberCount(), 3);
}

// With a master who is no real player, elders must be able to remove one of their own grade who
// has been away for long.
TEST_F(GuildMembersTest, ElderRemovesInactiveElderUnderNpcMaster)
{
    for (server::Guild::Member& member : guild().members) member.grade = eMUNPAGRADE_SENIOR;
    guild().members.push_back({.player = 1, .grade = eMUNPAGRADE_MASTER, .name = "Aunt Ning"});
    // Mei has to be offline, or she would not count as away.
    service.disconnect(client.connection);
    service.setNow(service.now() + TimeSpan::days(15));
    // In seconds, 15 days are 1,296,000. Together with the clock's move, this widens the time
    // since she left by 30 days.
    mei.leftAt -= 15 * 24 * 3600;
    open();
    openPage(4);
    EXPECT_FALSE(row(player.record.szNickName.str())->btnMng->isEnabled());
    tap(row("Mei")->btnMng);
    tap(pages()->member->_popupMemeberMgr->btnBanish);
    answer("Remove Mei from the guild?");
    EXPECT_FALSE(row("Mei"));
}

TEST_F(GuildMembersTest, LostReplyKeepsBadgeAndMembers)
{
    // Collects each call of the callback. An empty result means that no answer came and the badge
    // was left as it was.
    const auto mark = [] {
        std::string marks;
        InterGuild::CheckBadgePath([&marks](bool isNew) { marks += isNew ? "on " : "off "; });
        run(1);
        return marks;
    };
    user().nQuestCount[+eQUESTCOUNT::QUESTCOUNT_MUNPA] = 0; // would also show the badge
    PlainClient his(service);
    his.enter("Feng");
    his.send(_PACKET_CLIENT_SERVER_JOIN_MUNPA{.dwMunpaID = id});
    EXPECT_EQ(mark(), "on ");
    // Both questions behind the badge lose their reply in the next mark(). The one after open() is
    // answered again.
    for (const char* question : {"checkmunpalog", "checkmunpamembers"}) service.script(question, server::drop());
    EXPECT_EQ(mark(), "") << "badge is unchanged";
    open();
    EXPECT_EQ(mark(), "off ") << "badge ends after the guild window was opened";

    openPage(4);
    // With the applicants' reply lost, the table must end up empty and not go on showing the
    // members under the wrong tab.
    service.script("munpaawaitors", server::drop());
    tap(pages()->member->toggle[1]);
    run(1);
    EXPECT_TRUE(rows().empty()) << "members are no applicants";
    openPage(0);
    openPage(4);
    EXPECT_TRUE(row("Feng"));
}

/// Given: Mei is an elder, and decides before the player does.
TEST_F(GuildMembersTest, KeepsDecisionOfAnotherLeader)
{
    PlainClient his(service), third(service);
    server::Player &feng = his.enter("Feng"), &gao = third.enter("Gao");
    guild().find(her)->grade = eMUNPAGRADE_SENIOR;
    his.ask<_PACKET_SERVER_CLIENT_JOIN_MUNPA>(_PACKET_CLIENT_SERVER_JOIN_MUNPA{.dwMunpaID = id});
    // Gao becomes a member directly on the server, before the window loads its list. Feng remains
    // an applicant.
    guild().members.push_back({.player = gao.record.dwPlayerID});
    guild().admit(gao);
    open();
    openPage(4);
    const auto menu = pages()->member->_popupMemeberMgr;
    // The menu is opened for Gao before Mei removes him, so the promotion below is for somebody
    // who has left.
    tap(row("Gao")->btnMng);
    // The cast is needed because braces do not allow narrowing from the unsigned player ID to the
    // signed field.
    const auto removes = [](const server::Player& each) {
        return _PACKET_CLIENT_SERVER_KICKOUT_MUNPA{.nMemberID = static_cast<int32_t>(each.record.dwPlayerID),
                                                   .nDroptype = 1};
    };
    EXPECT_EQ(client.ask<_PACKET_SERVER_CLIENT_KICKOUT_MUNPA>(removes(gao))->nReturnCode, 1);
    tap(menu->btnSubMandate);
    run(1);
    // Dismisses the message about the failed promotion. After that the menu must be closed and the
    // outdated row gone.
    Pilot::press("MessagePopup.buttonDatas0.button");
    run(1);
    EXPECT_FALSE(menu->isActive());
    EXPECT_FALSE(row("Gao"));

    tap(pages()->member->toggle[1]);
    run(1);
    ASSERT_TRUE(row("Feng"));
    // Mei admits Feng while the player's list still shows him as an applicant. The late rejection
    // must not throw him out again.
    client.ask<_PACKET_SERVER_CLIENT_ALLOW_MUNPA>(
        _PACKET_CLIENT_SERVER_ALLOW_MUNPA{.dwMunpaID = id, .nMemberID = feng.record.dwPlayerID});
    tap(row("Feng")->btnReject);
    answer("Reject Feng?");
    EXPECT_EQ(Pilot::text("MessagePopup.labelMessage"), "The guild has agreed already.");
    EXPECT_EQ(feng.record.MunpaData.dwMunpaID, id);
    EXPECT_FALSE(row("Feng"));
    EXPECT_EQ(client.ask<_PACKET_SERVER_CLIENT_KICKOUT_MUNPA>(removes(feng))->nReturnCode, 1)
        << "requests of earlier clients have no type";
}

TEST_F(GuildMembersTest, RefusesLevelUpAfterAnotherLeadersOne)
{
    // More than enough of both, so that a refusal can only come from the changed level.
    guild().points = guild().gold = 100'000;
    open();
    const auto menu = info()->_popupMng;
    const auto rise = menu->_popupLevelUp;
    // The dialog has to be opened again for each attempt, as it offers the level that was next at
    // that time.
    const auto openDialog = [&] {
        tap(info()->btnMng);
        tap(menu->btnLevelUp);
    };
    openDialog();
    // The open dialog still offers level 2, which the guild now has. Accepting the tap would pay
    // for level 3 unasked.
    guild().level = 2;
    tap(rise->btnLevelUp);
    EXPECT_TRUE(MessageBox::top()) << "a level that the player has not confirmed";
    EXPECT_EQ(guild().level, 2);
    MessageBox::Clear();
    run(1);
    EXPECT_EQ(info()->labelGrade->text(), "Lv. 2");
    openDialog();
    EXPECT_EQ(rise->labelAfter->text(), "Level 3");
    tap(rise->btnLevelUp);
    run(1);
    EXPECT_EQ(guild().level, 3);
    EXPECT_EQ(info()->labelGrade->text(), "Lv. 3");
}

// Goes through the management menu's dialogs one after the other, and ends with the guild being
// dissolved.
TEST_F(GuildMembersTest, LeadersChangeGuildSettings)
{
    open();
    const auto menu = info()->_popupMng;
    // The menu must hide itself once it has opened a dialog, so each call starts from the info
    // page.
    const auto openDialog = [&](const Ref<Button>& button) {
        tap(info()->btnMng);
        tap(button);
        EXPECT_FALSE(menu->object()->isActive());
    };
    openDialog(menu->btnPatternChange);
    // The index starts at 0, so 6 is the mark Icon_GM_07.
    tap(menu->_popupMark->objMark[6]->button);
    run(1);
    EXPECT_EQ(own->info->szMark.str(), "Icon_GM_07");
    openDialog(menu->btnWrite);
    // An unchanged notice is not sent. The dialog stays usable for the real change that follows.
    tap(menu->_popupNoticeModify->btnOk);
    EXPECT_EQ(service.count<_PACKET_REQUEST_MODIFY_MUNPA_NOTICE>(), 0);
    menu->_popupNoticeModify->inputName->setText("Tea at eight. 喝茶。");
    tap(menu->_popupNoticeModify->btnOk);
    run(1);
    EXPECT_EQ(info()->labelNotice->text(), "Tea at eight. 喝茶。");
    openDialog(menu->btnAsignChange);
    tap(menu->_popupJoinChange->toggleAuto);
    tap(menu->_popupJoinChange->btnOk);
    run(1);
    EXPECT_TRUE(guild().isOpen);

    // The reply arrives after the window was closed.
    openDialog(menu->btnNameChange);
    EXPECT_EQ(menu->_popupNameChange->labelCost->text(), "100");
    // Markup is removed from names: "[b]Crows" becomes "Crows".
    menu->_popupNameChange->inputName->setText("[b]Crows");
    // Has to be set before the tap, so that the reply is still under way when the window closes.
    service.lag = 1;
    tap(menu->_popupNameChange->btnOk);
    window<InterGuild>(NGType::Guild)->OnClose(false);
    run(4);
    service.lag = 0;
    run(1);
    EXPECT_EQ(own->info->szMunpaName.str(), "Crows");
    // The price of 100 is taken once from the 500 of the constructor.
    EXPECT_EQ(user().nPoint[+ePOINT::CASH], 400);
    EXPECT_FALSE(window<InterGuild>(NGType::Guild)->IsOpened());

    open();
    EXPECT_FALSE(menu->_popupNameChange->object()->isActive());
    tap(info()->btnMng);
    tap(menu->btnLevelUp);
    tap(menu->_popupLevelUp->btnLevelUp);
    EXPECT_EQ(Pilot::text("MessagePopup.labelMessage"), "Your guild needs more points.");
    Pilot::press("MessagePopup.buttonDatas0.button");
    // The client refuses by itself when points are missing, without a request to the server.
    EXPECT_EQ(service.count<_PACKET_CLIENT_SERVER_LEVEL_MUNPA>(), 0);
    // Escape closes the topmost dialog only and leaves the guild window open.
    Finger::key(Key::Escape);
    EXPECT_FALSE(menu->_popupLevelUp->object()->isActive());
    EXPECT_TRUE(info()->object()->isActive());
    // Mei leaves first, so the master is the last member when the guild is dissolved.
    server::leaveGuild(service, guild(), her);
    tap(info()->btnMng);
    tap(menu->btnBreakUp);
    answer("Dissolve Crows? This is for ever.");
    EXPECT_EQ(server::Guilds::of(service).find(id), nullptr);
    EXPECT_EQ(user().MunpaData.dwMunpaID, 0u);
}

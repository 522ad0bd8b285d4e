/*
 * Tests the guild manor through the windows of a client that talks to a service within the test.
 * The state exists twice: `guild()` and `manor()` belong to the service, `user()` is what the
 * player's client knows, and `know()` copies the player's record into the latter. Where both sides
 * must agree, a test sets both; where they differ, the difference is part of the test. Taps send
 * requests, and `run` or `waitFor` lets the replies arrive before anything is checked. `client`
 * acts for Mei, whose packets reach the service without passing through a window.
 */
#include "net/protocol/packets/Manor.h"
#include "features/guild/InterGuild.h"
#include "features/guild/InterManorMngSetting.h"
#include "features/guild/UIGuildInfo.h"
#include "features/guild/UIManorInfo.h"
#include "features/guild/UIManorManager.h"
#include "hud/InterChannel.h"
#include "hud/InterMainMenu.h"
#include "hud/InterMainSubMenu.h"
#include "net/protocol/packets/Guild.h"
#include "net/protocol/packets/World.h"
#include "player/User.h"
#include "WithGuild.h"
#include "world/ZoneManager.h"

using enum eMUNPAGRADE;

/// The guild manor. The player is master of the guild. Mei is a member, and has her own client.
class ManorTest : public WithManor
{
protected:
    // `found` has to come before `know`, because it fills the record that `know` copies. The
    // 20,000 gold covers the 18,000 that a manor costs.
    ManorTest()
    {
        player.addExperience(20000);
        found({.level = 2, .points = 1000, .gold = 20000});
        know();
        run(1);
    }

    // Builds on the service directly, without the guild page. The pause comes before `know`, so
    // that the copy is taken after the client's own exchange with the service.
    void build()
    {
        server::Manors::of(service).build(service, guild());
        run(0.5); // the client is notified, and requests the manor
        know();
    }
    static Ref<UIGuildInfo> openGuild()
    {
        Pilot::openWindow("Guild");
        run(1);
        return window<InterGuild>(NGType::Guild)->uiGuild->info;
    }
};

TEST_F(ManorTest, LeaderBuildsManorForAllMembers)
{
    guild().gold = 100;
    auto page = openGuild();
    EXPECT_EQ(page->btnWin->label->text(), "Build a manor");
    guild().gold = 20000;                                          // donated while the window is open
    // `addGuild` puts the player at index 0 and Mei at index 1. The swap reaches the service's
    // guild alone, so the client's own grade is set to match.
    std::swap(guild().members[0].grade, guild().members[1].grade); // makes Mei the master
    user().MunpaMemberData.eMunpaGrade = eMUNPAGRADE_NORMAL;
    tap(page->btnWin);
    EXPECT_EQ(said(), "Only the master and the elders of your guild can do this.");
    std::swap(guild().members[0].grade, guild().members[1].grade);
    user().MunpaMemberData.eMunpaGrade = eMUNPAGRADE_MASTER;
    // There is no manor yet, so Mei's request to enter gets a negative code. The same request
    // succeeds after the building.
    EXPECT_LT(client.ask<_PACKET_RESPONSE_CHANGE_ZONE>(_PACKET_REQUEST_CHANGE_ZONE{.nZoneID = manorZone})->nReturnCode,
              0);

    tap(page->btnWin);
    EXPECT_EQ(page->_popupManor->labelGold->text(), "18,000");
    tap(page->_popupManor->btnOK);
    run(1);
    // 20,000 − 18,000 = 2,000, both on the service and in the client's copy, which has to follow
    // without `know`.
    EXPECT_EQ(guild().gold, 2000);
    EXPECT_EQ(user().MunpaData.nGold, 2000);
    EXPECT_EQ(page->btnWin->label->text(), "Manor");
    constexpr int32_t protection = 111; // buff of the first bell
    EXPECT_NE(std::ranges::find(user().AuraData, protection, &_AURA_DATA::nAuraID), user().AuraData.end());
    EXPECT_EQ(page->labelAgitLevel->text(), "Lv. 1");

    EXPECT_GT(client.ask<_PACKET_RESPONSE_CHANGE_ZONE>(_PACKET_REQUEST_CHANGE_ZONE{.nZoneID = manorZone})->nReturnCode,
              0);
    // Being granted the zone change is not enough: Mei also has to join the zone, or the player
    // would not see her there.
    client.ask<_PACKET_RESPONSE_JOIN_ZONE>(_PACKET_REQUEST_JOIN_ZONE{.nZoneID = manorZone});
    tap(page->btnWin);
    ASSERT_TRUE(waitFor([&] { return player.record.Pos.nZone == manorZone && hasArrived(); }));
    EXPECT_TRUE(waitFor([&] { return static_cast<bool>(figureOf(mei)); }));

    EXPECT_EQ(openManor(0)->_info->labelVisitorNow->text(), "2");
    window<InterManor>(NGType::Manor)->OnClose(false);

    // A player who leaves the guild is removed from the manor.
    server::leaveGuild(service, guild(), mei.record.dwPlayerID);
    // Drops what Mei has received so far, so the exit message found below must have arrived during
    // the next two seconds.
    client.received.clear();
    run(2);
    EXPECT_FALSE(client.all<_PACKET_BROADCAST_AGIT_EXIT>().empty());
}

// Accepting the question has to do two things: leave the manor, and then go on to the dungeon list
// that was asked for.
TEST_F(ManorTest, DungeonMenuAsksToLeaveManorFirst)
{
    build();
    Pilot::goTo(manorZone);
    ASSERT_TRUE(waitFor([&] { return player.record.Pos.nZone == manorZone && hasArrived(); }));
    run(1);
    Pilot::openWindow("MainSubMenu");
    run(1);
    const auto menu = window<InterMainSubMenu>(NGType::MainSubMenu);
    tap(menu->uiRows[3]->object()->find("ui_icon_Dungeon_normal")->get<SubMenuIcon>());
    EXPECT_EQ(Pilot::text("MessagePopup.labelMessage"), "Leave the manor?");
    Pilot::press("MessagePopup.buttonDatas1.button");
    EXPECT_TRUE(waitFor([] { return NGUIManager::instance()->IsLoadedActive(NGType::DungeonList); }));
    EXPECT_FALSE(GameData::Inst()->isInDungeon());
}

TEST_F(ManorTest, ChannelAndCharacterChangeKeepManor)
{
    build();
    Pilot::goTo(manorZone);
    ASSERT_TRUE(waitFor([&] { return player.record.Pos.nZone == manorZone && hasArrived(); }));
    run(1);
    Pilot::openWindow("Channel");
    run(1);
    tap(window<InterChannel>(NGType::Channel)->object()->getAllBelow<UIChannelItem>().at(1)->buttonChannel);
    ASSERT_TRUE(waitFor([] { return GameData::Inst()->nChannelID == 2; }, 5));
    // Zone and `isInZone` are read once below, without waiting, so the channel change gets two
    // seconds to settle first.
    run(2);
    EXPECT_EQ(player.record.Pos.nZone, manorZone);
    EXPECT_TRUE(player.isInZone);
    enterAgain();
    EXPECT_TRUE(player.isInZone);
}

// Also checks the order of the requirements: if gold, guild level and experience are all too low,
// the message is about gold. The guild level comes next, and experience last.
TEST_F(ManorTest, LevelUpNeedsGuildLevelGoldAndExperience)
{
    build();
    const auto info = openManor(0)->_info;
    // Gives the service and the client's copy the same values, then taps the button. If the
    // requirements are met, this just opens the confirmation, and the caller still has to press
    // OK.
    const auto raise = [&](int32_t level, int32_t gold, int32_t exp) {
        guild().level = user().MunpaData.nLevel = level;
        guild().gold = user().MunpaData.nGold = gold;
        manor().exp = user().AgitData.nExp = exp;
        tap(info->btnLevelUp);
    };
    raise(2, 100, 0); // below all requirements
    EXPECT_EQ(said(), "Your guild does not have enough gold.");
    raise(2, 9000, 0);
    EXPECT_EQ(said(), "The level of your guild does not allow this yet.");
    raise(3, 9000, 299);
    EXPECT_EQ(said(), "The manor needs more experience.");
    raise(3, 9001, 5000);
    EXPECT_EQ(info->_popupLevelup->labelLevel->text(), "Raise the manor to level 2 for 9,000 guild gold?");
    tap(info->_popupLevelup->btnOK);
    run(1);
    EXPECT_EQ(manor().level, 2);
    EXPECT_EQ(guild().gold, 1);
    EXPECT_EQ(info->labelLevel->text(), "Lv. 2");
    // The 5,000 experience exceeds the limit of level 2, so the label stops at 1,200 and the
    // slider at its full value.
    EXPECT_EQ(info->labelExp->text(), "1,200 / 1,200");
    EXPECT_EQ(info->sliderExp->value(), 1);
    // Exactly the price of level 3, which is enough. That level is the last one, so the experience
    // text gives way to a label and the button is disabled.
    raise(4, 25000, 5000);
    tap(info->_popupLevelup->btnOK);
    run(1);
    EXPECT_EQ(info->labelExp->text(), "");
    EXPECT_TRUE(info->labelMax->object()->isActive());
    EXPECT_FALSE(info->btnLevelUp->isEnabled());
}

// The player's dialog is opened for level 2, but Mei raises the manor before the player confirms.
// The late confirmation must not count as consent to level 3.
TEST_F(ManorTest, SimultaneousLevelUpsRaiseManorOnce)
{
    build();
    guild().level = user().MunpaData.nLevel = 4;
    guild().gold = user().MunpaData.nGold = 50000;
    manor().exp = user().AgitData.nExp = 5000;
    guild().find(mei.record.dwPlayerID)->grade = eMUNPAGRADE_SENIOR;
    const auto info = openManor(0)->_info;
    tap(info->btnLevelUp);
    EXPECT_EQ(client.ask<_PACKET_RESPONSE_MUNPA_AGIT_LEVEL_UP>(_PACKET_REQUEST_MUNPA_AGIT_LEVEL_UP{})->nReturnCode, 1);
    run(1);
    tap(info->_popupLevelup->btnOK);
    run(1);
    // 50,000 − 9,000 = 41,000, so one level has been paid. The dialog has moved on to the next
    // price.
    EXPECT_EQ(guild().gold, 41000);
    EXPECT_EQ(info->_popupLevelup->labelLevel->text(), "Raise the manor to level 3 for 25,000 guild gold?");
}

TEST_F(ManorTest, PromotedElderCanChangeAccessAtOnce)
{
    build();
    // Changes the grade on the service and has it sent out, rather than writing to the client's
    // copy, because the notice itself is under test.
    const auto become = [&](eMUNPAGRADE grade) {
        guild().find(player.record.dwPlayerID)->grade = grade;
        server::showGuild(service, guild());
        run(1);
    };
    // Mei becomes master first, so the guild still has one when the player is demoted.
    guild().find(mei.record.dwPlayerID)->grade = eMUNPAGRADE_MASTER;
    become(eMUNPAGRADE_NORMAL);
    const auto info = openManor(0)->_info;
    EXPECT_FALSE(info->btnBlock[0]->isEnabled());
    become(eMUNPAGRADE_SENIOR);
    // The page has not been opened again, so the button must follow the notice while the page is
    // shown.
    EXPECT_TRUE(info->btnBlock[0]->isEnabled());
}

TEST_F(ManorTest, ShowsKnownStateAndAccessSettings)
{
    build();
    // Set in the client's copy alone. As the request for manor data stays unanswered, the 77 on
    // the page must come from that copy.
    user().AgitData.nVisitor_Total = 77;
    service.script<_PACKET_REQUEST_MUNPA_AGIT_INFO>(server::silent());
    const auto info = openManor(0)->_info;
    ASSERT_TRUE(waitFor([&] { return info->labelVisitorTotal->text() == "77"; })) << "no reply";
    EXPECT_EQ(info->labelFire->text(), "The fire is out");
    EXPECT_FALSE(info->labelFireTime->object()->isActive());
    window<InterManor>(NGType::Manor)->OnClose(false);

    manor().fireEnds = service.now() + TimeSpan::minutes(2);
    openManor(0);
    EXPECT_EQ(info->labelFire->text(), "The fire is burning");
    // Opening the page uses up a little of the two minutes, so the prefix accepts any time from
    // 1:50 to 1:59.
    EXPECT_TRUE(info->labelFireTime->text().starts_with("Time left 1:5")) << info->labelFireTime->text();
    // This is longer than the time left, and the open page must notice the end of the fire without
    // being opened again.
    run(120);
    EXPECT_EQ(info->labelFire->text(), "The fire is out");

    // Access settings. A refused change shows the previous value.
    const auto sent = [&] {
        const auto last = service.last<_PACKET_REQUEST_MUNPA_AGIT_OPEN>();
        return std::array{last->nAgitOpen, last->nOutSiderOpen, last->nAllyOpen};
    };
    const auto press = [&](const auto& button) {
        tap(button);
        run(1);
        return sent();
    };
    EXPECT_EQ(press(info->btnBlock[1]), (std::array{0, 0, 1}));
    EXPECT_TRUE(info->toggleBlock[1]->value());
    EXPECT_EQ(press(info->btnKickOut), (std::array{0, 1, 1}));
    // Setting the first flag clears the second and keeps the third: {0, 1, 1} becomes {1, 0, 1}.
    // Clearing it again clears the third as well.
    EXPECT_EQ(press(info->btnBlock[0]), (std::array{1, 0, 1}));
    EXPECT_FALSE(info->goBlockPartner->isActive());
    EXPECT_EQ(press(info->btnBlock[0]), (std::array{0, 0, 0}));
    EXPECT_FALSE(info->toggleBlock[1]->value());
    service.script<_PACKET_REQUEST_MUNPA_AGIT_OPEN>(server::refuse(0));
    press(info->toggleBlock[1]);
    EXPECT_FALSE(info->toggleBlock[1]->value());
}

TEST_F(ManorTest, LeaderHiresBetterKeeper)
{
    build();
    const auto keepers = openManor(1)->_manager;
    const auto dialog = keepers->_popupAppoint;
    EXPECT_EQ(keepers->labelGrade[2]->text(), "Herb Picker Ke");
    tap(keepers->btnAppoint[2]);
    run(0.2);
    EXPECT_TRUE(dialog->toggle[0]->value());
    EXPECT_EQ(dialog->labelCost->text(), "1,500");
    // One gold less than the better keeper costs: the price turns red and OK is disabled, while
    // the keeper for 1,500 can still be hired.
    guild().gold = user().MunpaData.nGold = 3999;
    tap(dialog->toggle[1]);
    EXPECT_EQ(dialog->labelCost->text(), "[ff0000]4,000");
    EXPECT_FALSE(dialog->btnOK->isEnabled());
    tap(dialog->toggle[0]);
    // Delays the replies, so that the dialog can be opened for another choice while the first
    // request is still under way.
    service.lag = 1;
    tap(dialog->btnOK);
    dialog->OnOpen(1, 2, {}); // the reply belongs to the earlier choice
    run(2.5);
    service.lag = 0;
    // Keeper ids are type × 1000 + grade, so 3002 is grade 2 of the third type. The gold falls
    // from 3,999 by 1,500 to 2,499.
    EXPECT_EQ(manor().keepers, (std::array{1001, 2001, 3002}));
    EXPECT_EQ(user().MunpaData.nGold, 2499);
    EXPECT_EQ(keepers->labelGrade[2]->text(), "Brewer Ke");
    EXPECT_FALSE(dialog->toggle[0]->isEnabled()) << "a keeper of grade 2 can only be replaced by grade 3";
    dialog->OnClose();

    // Gives the first type its best grade in the client's copy alone. The service still has 1001
    // there, which is why Mei can hire 1002 at the end.
    user().AgitData.nQuestNpcID = 1003;
    keepers->UpdateData();
    tap(keepers->btnAppoint[0]);
    EXPECT_EQ(said(), "There is no better keeper.");
    EXPECT_FALSE(dialog->isActive());
    // Sends the request from Mei's client, where no dialog has checked it, so a negative code is
    // the service's own refusal.
    const auto hire = [&](int32_t kind, int32_t wanted) {
        return client
            .ask<_PACKET_RESPONSE_MUNPA_AGIT_ADMIN>(
                _PACKET_REQUEST_MUNPA_AGIT_ADMIN{.nType = kind, .nWantAdmin = wanted})
            ->nReturnCode;
    };
    guild().gold = 9000;
    EXPECT_LT(hire(1, 1002), 0) << "Mei has no rank";
    guild().members[1].grade = eMUNPAGRADE_SENIOR;
    EXPECT_LT(hire(1, 2002), 0) << "wrong type of keeper";
    EXPECT_LT(hire(3, 3001), 0) << "current keeper is better";
    EXPECT_GT(hire(1, 1002), 0);
}

TEST_F(ManorTest, DialogBlocksPageAndClosesWithBackKey)
{
    build();
    const auto pages = openManor(1);
    for (const auto& button :
         {pages->_manager->btnAppoint[0], pages->_manager->btnMngSetting, pages->_manager->btnMngInfo})
    {
        tap(button);
        run(1);
        // Tapping something that is covered throws, so the exception shows that the dialog lies
        // over the tabs.
        EXPECT_THROW(tap(pages->toggleTab[0]), std::logic_error);
        Finger::key(Key::Back);
        run(0.5);
    }
    tap(pages->toggleTab[0]);
    EXPECT_EQ(pages->tab, 0);
}

TEST_F(ManorTest, GuildPageShowsManorBuiltByAnother)
{
    const auto page = openGuild();
    EXPECT_EQ(page->btnWin->label->text(), "Build a manor");
    // Built without the page's button, so the label must change through the notice while the page
    // stays open.
    server::Manors::of(service).build(service, guild());
    run(1);
    EXPECT_EQ(page->btnWin->label->text(), "Manor");
    EXPECT_EQ(page->labelAgitLevel->text(), "Lv. 1");
}

TEST_F(ManorTest, NewMemberIsNotifiedOfManorChanges)
{
    const uint32_t own = player.record.dwPlayerID;
    guild().members[0].grade = eMUNPAGRADE_AWAITER;
    guild().members[1].grade = eMUNPAGRADE_MASTER;
    server::showGuild(service, guild());
    // Keeper 1002 replaces the 1001 of a new manor, so the value seen after admission cannot be a
    // mere default. Until then the player is an applicant and sees 0.
    server::Manors::of(service).build(service, guild()).keepers[0] = 1002;
    know();
    run(1);
    EXPECT_EQ(user().AgitData.nQuestNpcID, 0);

    client.ask<_PACKET_SERVER_CLIENT_ALLOW_MUNPA>(_PACKET_CLIENT_SERVER_ALLOW_MUNPA{.dwMunpaID = id, .nMemberID = own});
    run(1);
    EXPECT_EQ(user().AgitData.nQuestNpcID, 1002);
    client.ask<_PACKET_RESPONSE_MUNPA_AGIT_ADMIN>(_PACKET_REQUEST_MUNPA_AGIT_ADMIN{.nType = 1, .nWantAdmin = 1003});
    run(1);
    EXPECT_EQ(user().AgitData.nQuestNpcID, 1003) << "sets the number of guild quests without opening the window";

    server::leaveGuild(service, guild(), own);
    run(1);
    EXPECT_EQ(player.record.AgitData.nMunpaID, 0u);
    EXPECT_EQ(user().AgitData.nQuestNpcID, 0);
}

TEST_F(ManorTest, AppointsReservedKeepersWeekly)
{
    build();
    const auto open = [] {
        Pilot::openWindow("ManorMngSetting");
        run(1);
        return window<InterManorMngSetting>(NGType::ManorMngSetting);
    };
    // Without an answer about the reserved keepers OK stays disabled. Opening the window again
    // repeats the request.
    service.script<_PACKET_REQUEST_MUNPA_AGIT_ADMIN_RESERVE>(server::refuse(0));
    auto setting = open();
    EXPECT_FALSE(setting->btnOK->isEnabled()) << "reserved keepers are unknown";
    setting->OnClose(false);
    setting = open();
    EXPECT_TRUE(setting->toggleQuest[0]->value());
    tap(setting->toggleQuest[2]);
    run(1);
    tap(setting->toggleQuest[2]);
    EXPECT_TRUE(setting->toggleQuest[2]->value()) << "reserved keeper stays selected";
    tap(setting->toggleFood[1]);
    // 1003 costs 4,000 and 2002 costs 1,500. The third keeper stays at grade 1, which is free.
    EXPECT_EQ(setting->labelCost->text(), "5,500");
    tap(setting->btnOK);
    run(1);
    EXPECT_EQ(manor().booked, (std::array{1003, 2002, 3001}));
    EXPECT_EQ(manor().keepers[0], 1001);
    setting = open();
    EXPECT_TRUE(setting->toggleFood[1]->value());
    EXPECT_EQ(setting->labelCost->text(), "5,500");
    setting->OnClose(false);
    user().MunpaMemberData.eMunpaGrade = eMUNPAGRADE_SENIOR;
    EXPECT_FALSE(open()->btnOK->isEnabled());

    // The keepers change on Monday at five. The guild pays as long as its gold lasts.
    guild().gold = 6000;
    // The next half second still lies before the change, and the two seconds after it go past it.
    // The cost of 5,500 then leaves 500 of the 6,000 gold.
    service.setNow(manor().nextKeepers - TimeSpan::seconds(1));
    EXPECT_EQ(service.now().dayOfWeek(), 1);
    run(0.5);
    EXPECT_EQ(manor().keepers[0], 1001);
    run(2);
    EXPECT_EQ(manor().keepers, (std::array{1003, 2002, 3001}));
    EXPECT_EQ(player.record.AgitData.nQuestNpcID, 1003);
    EXPECT_EQ(guild().gold, 500);
    // `nextKeepers` has moved on to the following change, so this jumps ahead again. 500 gold pays
    // for neither 1003 nor 2002, and the keepers fall back to grade 1 at no cost.
    service.setNow(manor().nextKeepers);
    run(2);
    EXPECT_EQ(manor().keepers, (std::array{1001, 2001, 3001}));
    EXPECT_EQ(guild().gold, 500);
}

TEST_F(ManorTest, KeepersOpenTheirManorPage)
{
    build();
    ZoneManager::Inst()->nAgitMunpaID = 0; // as after a login in the manor
    Pilot::goTo(manorZone);
    ASSERT_TRUE(waitFor([&] { return player.record.Pos.nZone == manorZone && hasArrived(); }));
    // Although the client's guild id was cleared above, its request must name the player's own
    // guild.
    EXPECT_EQ(service.last<_PACKET_REQUEST_MUNPA_AGIT_INFO>()->nMunpaID, static_cast<int32_t>(id));
    // Pairs of a keeper's NPC id and the page that it opens. Walking up to the keeper is enough to
    // open it.
    for (const auto& [person, tab] : {std::pair(2021, 2), {2022, 3}, {2023, 5}}) {
        ASSERT_TRUE(waitFor([&] { return static_cast<bool>(entities->GetEntityFromNPC_ID(person)); }));
        entities->_MyChar->MoveToPosAndTarget(entities->GetEntityFromNPC_ID(person));
        ASSERT_TRUE(waitFor([] { return NGUIManager::instance()->IsLoadedActive(NGType::Manor); })) << person;
        const auto pages = window<InterManor>(NGType::Manor)->uiManor;
        run(1);
        EXPECT_EQ(pages->tab, tab);
        EXPECT_TRUE(pages->toggleTab[tab]->value());
        // Closed before the next keeper, as the wait above would otherwise be satisfied by the
        // window that is still open.
        window<InterManor>(NGType::Manor)->OnClose(false);
    }
    EXPECT_EQ(openManor(5)->tab, 5) << "last opened page";
    window<InterManor>(NGType::Manor)->OnClose(false);
    const std::string exit = "InterMainMenu.uiButtons" + std::to_string(InterMainMenu::ExitDungeon);
    Pilot::press(exit);
    Pilot::press("MessagePopup.buttonDatas1.button");
    ASSERT_TRUE(waitFor([&] { return player.record.Pos.nZone == 101 && hasArrived(); }));
    // The player came once and has left, and Mei did not visit in this test.
    EXPECT_EQ(manor().record(service).nVisitor_Now, 0);
    EXPECT_EQ(manor().record(service).nVisitor_Total, 1);
}

/*
 * Tests the rewards for attendance, play time and rest through the window's four tabs, with the
 * server's record, mails and request count as evidence. The clock is moved by `play` and
 * `nextDay`, and `loseLine` interrupts the connection, often between a claim and its reply. Items
 * from the daily, weekly and monthly tabs arrive as mails, while rest rewards go straight to the
 * gold or the inventory. Where a test sets points by hand, it sets them on the server and, if the
 * window reads them at once, on the client too.
 */
#include "../../world/InZone.h"
#include "features/events/InterAttend.h"
#include "net/protocol/packets/Events.h"
#include "net/protocol/packets/Upgrades.h"
#include "player/User.h"
#include "player/UserItems.h"
#include "server/features/quests/Quests.h"
#include "server/GameService.h"
#include "tables/rows/EventRows.h"
#include "tables/TableHelper.h"
#include "tables/TableManager.h"

#include <algorithm>

using enum eATTENDSTATE;

/// Attendance rewards. Ids: 101 to 108 daily, 201 to 207 weekly, 301 to 328 monthly.
class AttendanceTest : public InZone
{
protected:
    // The values are indices into `uiTab`, so their order must match the tabs of the window.
    enum Tab { Rest, Daily, Weekly, Monthly };
    const Ref<InterAttend> attendance = window<InterAttend>(NGType::Attend);

    AttendanceTest()
    {
        MessageBox::Inst();
        // The tests count mails from zero, so those the player starts with are removed.
        player.mails.clear();
    }

    void open(Tab tab)
    {
        attendance->OnOpen();
        run(0.2);
        tap(attendance->uiTab.at(tab));
    }
    Ref<UIAttendItem> gift(int32_t id) const
    {
        for (const auto& item : attendance->object()->getAllBelow<UIAttendItem>(true))
            if (item->attendID == id) return item;
        // An unknown id ends the test with a clear message, so callers need no check for null.
        throw std::runtime_error("There is no gift " + std::to_string(id));
    }
    eATTENDSTATE stateOf(int32_t id) const { return gift(id)->eventState; }
    // One second more than the given minutes, so the limit is passed and not just reached: 4
    // minutes run for 241 seconds.
    void play(double minutes) { run(minutes * 60 + 1); }
    void nextDay()
    {
        // Adds a whole day and keeps the time of day. The minute of play afterwards lets both
        // sides notice the change.
        service.setNow(service.now() + TimeSpan::days(1));
        play(1);
    }
    void loseLine()
    {
        const auto plays = [] { return SocketMng::Inst()->behaviorState() == SocketMng::BehaviorState::GameProcess; };
        service.dropConnections();
        // The client has to notice the loss first. Otherwise the second wait would succeed at once
        // with the state from before.
        ASSERT_TRUE(waitFor([&] { return !plays(); }));
        ASSERT_TRUE(waitFor([&] { return plays() && player.isInZone && SceneChanger::Inst()->loadingDone; }));
        run(0.5);
    }
    int32_t claims() const { return service.count<_PACKET_REQUEST_ATTEND_REWARD>(); }
    // Sets the points on both sides. The window shows the client's copy, but the server decides
    // what can be claimed.
    void rest(int32_t points) { player.point(ePOINT::RESTTIME) = user().nPoint[+ePOINT::RESTTIME] = points; }
};

class GreetingTest : public Playing
{
};

TEST_F(GreetingTest, ShowsDueRewardsAtLogin)
{
    const auto scenes = SceneChanger::Inst();
    // The test enters the zone itself, because it has to watch what happens while the scene loads.
    scenes->ChangeScene(player.record.Pos.nZone);
    const auto isOpen = [] { return NGUIManager::instance()->IsLoadedActive(NGType::Attend); };
    ASSERT_TRUE(Pilot::until(
        [&] { return scenes->loadingDone && isOpen() && !NGUIManager::instance()->IsLoadedActive(NGType::Loading); },
        60));
    EXPECT_FALSE(scenes->allDoneAfterLoading) << "first tutorial waits for the window";
    EXPECT_TRUE(window<InterAttend>(NGType::Attend)->uiAttendWeekly->object()->isActive())
        << "shows the weekly tab: a reward for attendance, none for rest";
    Pilot::press("InterAttend.OnButtonClose");
    run(0.2);
    EXPECT_TRUE(scenes->allDoneAfterLoading);
    EXPECT_FALSE(isOpen());
}

TEST_F(AttendanceTest, ShowsNoGreetingBeforeFirstQuest)
{
    PlainClient mei(service);
    server::Player& newcomer = mei.enter("Mei");
    // An hour of play would be enough for rewards, so the missing quest alone must keep the
    // greeting away.
    newcomer.point(ePOINT::PLAYTIME) = 3600;
    run(2);
    const auto greets = [&] {
        // The window judges the user of this client, so the newcomer's attendance is put in that
        // place each time.
        user().AttendData = newcomer.record.AttendData;
        return attendance->CheckEnableReward();
    };
    EXPECT_FALSE(greets());

    const int32_t first = newcomer.record.QuestData[+eQUESTSLOT::QUESTSLOT_EPIC].nQuestID;
    server::Quests quests(newcomer);
    // Accepting and finishing the first main quest changes the answer, with no time passing in
    // between.
    quests.accept(first);
    quests.reward(first);
    EXPECT_TRUE(greets());
}

TEST_F(AttendanceTest, GivesWeeklyAndMonthlyRewards)
{
    open(Weekly);
    EXPECT_EQ(attendance->uiAttendWeekly->uiTable->items().size(), 6) << "the seventh is beside the table";
    EXPECT_EQ(stateOf(201), ATTENDSTATE_REWARD);
    EXPECT_EQ(stateOf(202), ATTENDSTATE_REGIST);
    tap(gift(202)->button);
    EXPECT_EQ(claims(), 0) << "not due yet";
    // The tap on the gift that is not due has opened its tooltip, which is closed before the next
    // tap.
    NGUIManager::instance()->GetUI(NGType::ToolTip, true)->OnClose(false);
    // A tap on the icon claims a due gift just as the button does.
    tap(gift(201)->iconSlot);
    EXPECT_EQ(stateOf(201), ATTENDSTATE_COMPLETE);
    ASSERT_EQ(player.mails.size(), 1);
    EXPECT_EQ(player.mails[0].count, 1000);

    tap(attendance->uiTab[Monthly]);
    tap(gift(301)->button);
    EXPECT_EQ(player.mails.size(), 2);

    // The day changes while the window is open.
    nextDay();
    tap(attendance->uiTab[Monthly]);
    EXPECT_EQ(stateOf(301), ATTENDSTATE_COMPLETE);
    EXPECT_EQ(stateOf(302), ATTENDSTATE_REWARD);
    tap(attendance->uiTab[Weekly]);
    EXPECT_EQ(stateOf(202), ATTENDSTATE_REWARD);

    // A day without a claim does not advance the week. The first day follows the last one.
    player.record.AttendData[+eATTEND::ATTEND_WEEK] = {207, ATTENDSTATE_REWARD};
    nextDay();
    EXPECT_EQ(stateOf(207), ATTENDSTATE_REWARD);
    tap(gift(207)->button);
    nextDay();
    tap(attendance->uiTab[Weekly]);
    EXPECT_EQ(stateOf(201), ATTENDSTATE_REWARD);
    EXPECT_EQ(stateOf(207), ATTENDSTATE_REGIST);
}

TEST_F(AttendanceTest, GivesEachPlayTimeRewardOnce)
{
    open(Daily);
    player.point(ePOINT::PLAYTIME) = 0;
    EXPECT_EQ(stateOf(101), ATTENDSTATE_REGIST);
    // The limits add up: 1 minute makes the first gift due, and 4 more, 5 in total, the second.
    // The third needs longer.
    play(1);
    EXPECT_EQ(stateOf(101), ATTENDSTATE_REWARD);
    play(4);
    EXPECT_EQ(stateOf(102), ATTENDSTATE_REWARD);
    EXPECT_EQ(stateOf(103), ATTENDSTATE_REGIST);

    // The second tap falls into the time before the first reply. Two gifts are due, so exactly two
    // requests must be counted.
    service.lag = 1;
    tap(gift(101)->button);
    tap(gift(102)->button);
    run(2);
    EXPECT_EQ(claims(), 2) << "one tap claims all that are due";
    EXPECT_EQ(player.mails.size(), 2);
    EXPECT_EQ(stateOf(101), ATTENDSTATE_COMPLETE);
    EXPECT_EQ(stateOf(102), ATTENDSTATE_COMPLETE);

    service.lag = 0;
    // Ten more minutes make a third gift due. It is left unclaimed until the day ends, which takes
    // the mails from 2 to 3.
    play(10);
    nextDay();
    tap(attendance->uiTab[Daily]);
    EXPECT_EQ(stateOf(102), ATTENDSTATE_REGIST) << "starts again";
    EXPECT_EQ(player.mails.size(), 3) << "unclaimed reward was sent by mail";
}

TEST_F(AttendanceTest, ReconnectNeitherLosesNorRepeatsRewards)
{
    open(Weekly);
    service.lag = 1; // the request arrives, but the reply is lost
    tap(gift(201)->button);
    service.lag = 0;
    loseLine();
    EXPECT_EQ(player.mails.size(), 1);
    EXPECT_EQ(stateOf(201), ATTENDSTATE_COMPLETE);

    // Here the server neither handles nor answers the request. The gift must stay due after the
    // reconnect and be claimable once more.
    service.script<_PACKET_REQUEST_ATTEND_REWARD>(server::silent());
    tap(attendance->uiTab[Monthly]);
    tap(gift(301)->button);
    loseLine();
    EXPECT_EQ(stateOf(301), ATTENDSTATE_REWARD);
    tap(gift(301)->button);
    EXPECT_EQ(player.mails.size(), 2);

    rest(60);
    service.lag = 1;
    // Leaving the rest tab and returning makes its panel show the new points.
    tap(attendance->uiTab[Daily]);
    tap(attendance->uiTab[Rest]);
    tap(attendance->uiAttendRestReward->uiAttendRestItem[1]->toggleClick);
    const int32_t gold = player.point(ePOINT::GOLD);
    tap(attendance->uiAttendRestReward->buttonReward);
    service.lag = 0;
    loseLine();
    // Every 10 rest points bring 300 gold, so 60 points give 6 times 300, which is 1,800. Both
    // sides must agree although the reply was lost.
    EXPECT_EQ(player.point(ePOINT::GOLD), gold + 6 * 300);
    EXPECT_EQ(user().nPoint[+ePOINT::GOLD], gold + 6 * 300);
    EXPECT_FALSE(attendance->uiAttendRestReward->buttonReward->isEnabled());
    rest(10);
    // Reads the new points into the open panel. The 10 points pay for one more portion, the
    // seventh.
    attendance->uiAttendRestReward->SetData();
    tap(attendance->uiAttendRestReward->buttonReward);
    EXPECT_EQ(player.point(ePOINT::GOLD), gold + 7 * 300) << "lost reply does not block the next claim";
}

TEST_F(AttendanceTest, ExchangesRestPointsForRewards)
{
    const auto panel = attendance->uiAttendRestReward;
    constexpr int32_t tea = 10002;
    const auto teas = [&] { return GetItemData_ItemCount(player.record, tea); };
    player.point(ePOINT::RUBY) = user().nPoint[+ePOINT::RUBY] = 7;
    // With 45 points the tea comes in two portions of 20 points each. That costs 40 and leaves the
    // 5 points checked below.
    rest(45);
    open(Rest);
    EXPECT_TRUE(panel->uiAttendRestItem[0]->toggleClick->value());
    EXPECT_TRUE(panel->uiAttendRestItem[0]->toggleClick->activeSprite->object()->isActive());
    tap(panel->uiAttendRestItem[2]->iconSlot);
    EXPECT_FALSE(panel->uiAttendRestItem[0]->toggleClick->value());
    EXPECT_EQ(panel->uiAttendRestItem[2]->rewardCount, 40) << "two portions";
    EXPECT_EQ(panel->labelCost->text(), "40");
    EXPECT_EQ(panel->labelCostRuby->text(), "4");

    // The inventory has one free slot, which holds the whole stack.
    const int64_t before = teas();
    while (EmptyInvenSlotCount(player.record) > 1) player.give(1102);
    // `give` changed the server's record only. The client gets a fresh copy, or it would judge the
    // free space by old data.
    GameData::Inst()->SetUserData(std::make_shared<_USER_DATA>(player.record));
    tap(panel->buttonRewardMultiple);
    EXPECT_EQ(Pilot::text("MessagePopup.labelMessage"), "3 times as much? Price in rubies: 4");
    // Nothing may be handed out before the player confirms the price.
    EXPECT_EQ(teas(), before);
    Pilot::press("MessagePopup.buttonDatas1.button");
    run(0.5);
    // Three times 40 is 120 teas. The price of 4 rubies leaves 3 of the 7.
    EXPECT_EQ(teas(), before + 120);
    EXPECT_EQ(GetItemData_ItemCount(user(), tea), before + 120);
    EXPECT_EQ(user().nPoint[+ePOINT::RUBY], 3);
    EXPECT_EQ(panel->labelPoint->text(), "5/100");
    EXPECT_FALSE(panel->buttonReward->isEnabled());

    // At the maximum level, the experience reward is not offered.
    tap(attendance->uiTab[Rest]);
    tap(panel->uiAttendRestItem[0]->toggleClick);
    // The level is raised on the client alone, as the choice of offers is made there. The first
    // reward was selected, so the selection has to move on to the second.
    user().nPoint[+ePOINT::LEVEL] = TableHelper::GetMaxLevel();
    tap(attendance->uiTab[Daily]);
    tap(attendance->uiTab[Rest]);
    EXPECT_TRUE(panel->uiAttendRestItem[1]->toggleClick->value());

    // Rest points are earned while offline.
    player.leftAt = 0;
    // An interruption of a few seconds earns nothing, so the 5 points left by the exchange stay.
    loseLine();
    EXPECT_EQ(panel->labelPoint->text(), "5/100") << "too short";
}

/*
 * Tests the season pass in a running client with its service: points lead to steps, and each step
 * has a normal reward and a premium one that needs the pass. Points come from earn(), from quests
 * or from real fights, and the checks compare the window, the client's data in user() and the
 * service's record in player. Calls to server::SeasonPass and server::Quests bypass the window, so
 * an open window must follow what the service sends. The last test plays the whole path, from the
 * hunt through the shop to the next day.
 */
#include "../growth/Typing.h"
#include "../shop/AtCounter.h"
#include "features/events/InterSeasonPass.h"
#include "features/growth/InterMonsterBook.h"
#include "features/growth/MonsterInfo.h"
#include "features/items/InterIconMessage.h"
#include "hud/InterMainJoystick.h"
#include "hud/InterMainStatus.h"
#include "net/protocol/packets/Events.h"

#include "net/protocol/packets/Quests.h"
#include "net/protocol/packets/System.h"
#include "player/User.h"
#include "player/UserItems.h"
#include "server/features/events/Events.h"
#include "server/features/events/SeasonPass.h"
#include "server/features/quests/Quests.h"
#include "server/net/Answer.h"
#include "tables/rows/CreatureRows.h"
#include "tables/rows/EventRows.h"

// The helpers reward(), take() and quest() work on the open window, so pass has to be set first,
// by open() or by the test itself.
class SeasonPassTest : public AtCounter
{
protected:
    static constexpr int32_t boar = 3001, tea = 10001;
    Ref<InterSeasonPass> pass;

    void open()
    {
        Pilot::openWindow("SeasonPass");
        pass = window<InterSeasonPass>(NGType::SeasonPass);
        run(0.5);
    }
    // Adds the points on the service and then tells the client, whose numbers and badges would
    // otherwise stay as they were.
    void earn(int32_t points)
    {
        player.point(ePOINT::SEASONPASS) += points;
        player.tellCurrencies();
        run(0.3);
    }
    // Reports defeats to the quests without a fight. This moves quests forward but adds no season
    // points: after five of them, 450 points are still 450.
    void hunt(int count)
    {
        for (int i = 0; i < count; ++i) server::Quests(player).defeated(*service.tables.mTableCreature.Find(boar));
        run(0.3);
    }
    // Steps count from 1, the rows of the list from 0.
    SeasonRewardItemSub& reward(size_t step, bool premium) const
    {
        const auto& row = pass->uiSeasonReward->ItemList.at(step - 1);
        return premium ? *row->PremiumItem : *row->NormalItem;
    }
    /// Taps the reward of `step`, and confirms the question if one opens.
    void take(size_t step, bool premium)
    {
        tap(reward(step, premium).btnReward);
        // The window may not exist yet, or may be closed since an earlier call, so both are
        // checked before the tap.
        const auto question = window<InterIconMessage>(NGType::IconMessage);
        if (question && question->IsOpened()) tap(question->buttons[0]);
        run(0.5);
    }
    static bool isMarked() { return window<InterMainStatus>(NGType::MainStatus)->newSeasonPass->isOn(); }
    // Counts the claims that reached the service, which tells a tap that sent nothing from one
    // that was refused.
    int32_t claims() const { return service.count<_PACKET_REQUEST_SEASON_PASS_REWARD>(); }
    int32_t has(int32_t item) const { return GetItemData_ItemCount(user(), item); }
    // Finds a row by the title on display, and returns null if the table has none.
    Ref<SeasonQuestItem> quest(const Ref<Table>& table, const std::string& title) const
    {
        for (const auto& object : table->items())
            if (const auto row = object->get<SeasonQuestItem>(); row->labelTitle->text() == title) return row;
        return nullptr;
    }
};

TEST_F(SeasonPassTest, HuntingCompletesQuestsForSeasonPoints)
{
    // Stays 50 points short of the first step at 500, so no badge may show yet.
    earn(450);
    EXPECT_FALSE(isMarked());
    hunt(4);
    open();
    Pilot::press("InterSeasonPass.tabs1");
    run(0.3);
    const auto& quests = pass->uiSeasonQuest;
    EXPECT_EQ(quests->uiTableDay->items().size(), 5u);
    const auto row = quest(quests->uiTableDay, "Warming Up");
    ASSERT_TRUE(row);
    EXPECT_EQ(row->labelCount->text(), "(4/5)");
    EXPECT_FALSE(row->btnRecive->isEnabled());
    hunt(1);
    EXPECT_TRUE(row->btnRecive->isEnabled());
    // One finished daily quest marks the daily tab, the quest tab and the main screen. The weekly
    // tab has nothing to offer, and the reward tab still lacks points.
    EXPECT_TRUE(pass->dailyNew->isOn() && pass->questNew->isOn() && isMarked());
    EXPECT_FALSE(pass->weeklyNew->isOn() || pass->rewardNew->isOn());

    tap(row->btnRecive);
    EXPECT_TRUE(row->complete->isOn());
    EXPECT_FALSE(row->btnRecive->isEnabled());
    // The quest pays 100: 450 + 100 = 550, and 550 of 1,500 is 36.7 percent, shown as 37. This
    // passes the first step at 500, so the mark moves from the quest tab to the reward tab.
    EXPECT_EQ(quests->labelsliderText->text(), "37% (550/1,500)");
    EXPECT_EQ(player.point(ePOINT::SEASONPASS), 550);
    EXPECT_TRUE(pass->rewardNew->isOn());
    EXPECT_FALSE(pass->questNew->isOn());
}

TEST_F(SeasonPassTest, GivesStepRewardOnceAndPremiumWithPass)
{
    earn(500);
    EXPECT_TRUE(isMarked());
    open();
    const int32_t teas = has(tea), gold = user().nPoint[+ePOINT::GOLD];
    take(2, false);
    EXPECT_EQ(claims(), 0) << "step not reached";
    // The lag of 1 is longer than the 0.5 that take() waits, so the second tap falls between
    // request and reply. Only one claim may reach the service.
    service.lag = 1;
    take(1, false);
    take(1, false); // blocked by the loading overlay
    run(3);
    service.lag = 0;
    EXPECT_EQ(claims(), 1);
    EXPECT_EQ(has(tea), teas + 10);
    EXPECT_TRUE(reward(1, false).objCheck->object()->isOn());
    EXPECT_FALSE(isMarked());
    // A reward that is already checked off sends no further claim.
    take(1, false);
    EXPECT_EQ(claims(), 1);

    EXPECT_TRUE(reward(1, true).objLock->object()->isOn());
    take(1, true);
    EXPECT_EQ(claims(), 1) << "tap shows the tooltip only";
    EXPECT_EQ(user().nPoint[+ePOINT::GOLD], gold);

    // Buys the pass on the service while the window is open. The lock must vanish without
    // reopening it, and the badge returns because the premium reward of step 1 can now be taken.
    server::SeasonPass(player).buy(1);
    run(0.3);
    EXPECT_FALSE(reward(1, true).objLock->object()->isOn());
    EXPECT_FALSE(pass->uiSeasonReward->btnOrder->isEnabled());
    EXPECT_TRUE(isMarked());
    take(1, true);
    EXPECT_EQ(user().nPoint[+ePOINT::GOLD], gold + 500);
    EXPECT_EQ(player.point(ePOINT::GOLD), gold + 500);
    EXPECT_FALSE(isMarked());
}

TEST_F(SeasonPassTest, PaysUnclaimedRewardsWhenSeasonEnds)
{
    // 1500 points reach two steps. The first is claimed here, so only the second is left to be
    // paid at the end of the season.
    earn(1500);
    server::SeasonPass(player).take(1, false);
    const int32_t gold = player.point(ePOINT::GOLD), teas = GetItemData_ItemCount(player.record, tea);
    // Naming another season in the control table ends the current one at the next renew.
    const auto* const present = service.tables.mTableEventControl.Find(server::Events::control);
    const_cast<_TABLE_EVENT_CONTROL*>(present)->dwEventSeasonpass = 2;
    // The second renew must not pay again: 600 gold, not 1200. The teas stay the same because the
    // first step was already claimed.
    for (int i = 0; i < 2; ++i) server::Quests(player).renew();
    EXPECT_EQ(player.point(ePOINT::GOLD), gold + 600) << "reward of the second step";
    EXPECT_EQ(GetItemData_ItemCount(player.record, tea), teas);
    EXPECT_EQ(player.point(ePOINT::SEASONPASS), 0);
}

TEST_F(SeasonPassTest, PremiumPassRaisesQuestPoints)
{
    // This pass raises quest points by half: "Warming Up" shows and pays 150 instead of 100.
    server::SeasonPass(player).buy(2);
    hunt(5);
    open();
    Pilot::press("InterSeasonPass.tabs1");
    run(0.3);
    const auto row = quest(pass->uiSeasonQuest->uiTableDay, "Warming Up");
    ASSERT_TRUE(row);
    EXPECT_EQ(row->countReward->text(), "150");
    tap(row->btnRecive);
    EXPECT_EQ(user().nPoint[+ePOINT::SEASONPASS], 150);
}

TEST_F(SeasonPassTest, ReconnectNeitherLosesNorRepeatsRewards)
{
    const auto plays = [] { return SocketMng::Inst()->behaviorState() == SocketMng::BehaviorState::GameProcess; };
    /// Loses the connection at the request that `press` sends, before or after the service has handled it.
    const auto dropAt = [&]<class Request, class Reply>(const Request&, const Reply&, bool hasActed,
                                                        const auto& press) {
        SCOPED_TRACE(std::string(typeName<Request>()) + (hasActed ? ": the reply is lost" : " is lost"));
        // Keeps the service from handling or answering the request, so that the test alone decides
        // whether it takes effect.
        service.script<Request>(server::silent());
        press();
        const auto request = service.last<Request>();
        ASSERT_TRUE(request);
        Reply reply;
        // Runs the service's own handler for this request and discards the reply: the record
        // changes, but the client is not told.
        if (hasActed) server::findAnswer(Request().nID)->run(player, request.get(), &reply);
        // The next heartbeat cuts the connection. The loss is awaited before the return, since the
        // old connection would already satisfy the second wait.
        service.script<_PACKET_REQUEST_HEARTBEAT>(server::drop());
        ASSERT_TRUE(waitFor([&] { return !plays(); }));
        ASSERT_TRUE(waitFor([&] { return plays() && hasArrived(); }));
        run(1);
        // Removes messages left from the interruption, which could cover the buttons that are
        // tapped next.
        MessageBox::Clear();
        run(1);
    };
    hunt(5);
    earn(500);
    open();
    const int32_t teas = has(tea);
    const auto takeFirst = [&] { take(1, false); };
    // The lost request comes first and must leave the reward open, so that the same tap can claim
    // it in the second round. There the 10 teas have to show up after reconnecting, without a
    // reply.
    dropAt(_PACKET_REQUEST_SEASON_PASS_REWARD(), _PACKET_RESPONSE_SEASON_PASS_REWARD(), false, takeFirst);
    EXPECT_EQ(has(tea), teas);
    EXPECT_FALSE(reward(1, false).objCheck->object()->isOn());
    dropAt(_PACKET_REQUEST_SEASON_PASS_REWARD(), _PACKET_RESPONSE_SEASON_PASS_REWARD(), true, takeFirst);
    EXPECT_EQ(has(tea), teas + 10);
    EXPECT_TRUE(reward(1, false).objCheck->object()->isOn());

    Pilot::press("InterSeasonPass.tabs1");
    run(0.3);
    const auto warmingUp = [&] { return quest(pass->uiSeasonQuest->uiTableDay, "Warming Up"); };
    const auto takeQuest = [&] { tap(warmingUp()->btnRecive); };
    dropAt(_PACKET_REQUEST_QUEST_REWARD(), _PACKET_RESPONSE_QUEST_REWARD(), false, takeQuest);
    EXPECT_TRUE(warmingUp()->btnRecive->isEnabled());
    dropAt(_PACKET_REQUEST_QUEST_REWARD(), _PACKET_RESPONSE_QUEST_REWARD(), true, takeQuest);
    EXPECT_TRUE(warmingUp()->complete->isOn());
    // 500 points and 100 from the quest: it was paid once, although its button was tapped twice.
    EXPECT_EQ(user().nPoint[+ePOINT::SEASONPASS], 600);
}

TEST_F(SeasonPassTest, PlaysDayOfSeasonFromHuntToReset)
{
    constexpr int32_t itsGoods = 4071;
    Pilot::openWindow("MonsterBook");
    run(0.5);
    const auto rows =
        window<InterMonsterBook>(NGType::MonsterBook)->uiMonsterBook->object()->getAllBelow<MonsterInfo>();
    const auto boars = std::ranges::find(rows, boar, &MonsterInfo::MonsterID);
    ASSERT_NE(boars, rows.end());
    tap((*boars)->buttonPosition); // walks there and hunts
    const auto joystick = window<InterMainJoystick>(NGType::MainJoystick);
    ASSERT_TRUE(waitFor([] { return user().nPoint[+ePOINT::SEASONPASS] >= 5; }, 240)) << "one point for each monster";
    // Ends the automatic hunt, so that few further points come in during the steps below.
    joystick->SetAuto(false);
    run(1);
    ASSERT_TRUE(isMarked());
    // At least 5 points from the hunt and 1395 make 1400; the quest adds 100 and so reaches the
    // second step at 1500. More kills only raise the total, hence the check for at least 1500.
    earn(1395); // adds points instead of a longer hunt
    Pilot::press("InterMainStatus.buttonSeasonPass");
    pass = window<InterSeasonPass>(NGType::SeasonPass);
    run(0.5);
    Pilot::press("InterSeasonPass.tabs1");
    run(0.3);
    tap(quest(pass->uiSeasonQuest->uiTableDay, "Warming Up")->btnRecive);
    const int32_t points = user().nPoint[+ePOINT::SEASONPASS];
    EXPECT_GE(points, 1500);
    EXPECT_EQ(points, player.point(ePOINT::SEASONPASS));
    Pilot::press("InterSeasonPass.tabs0");
    run(0.3);
    take(2, false);
    EXPECT_TRUE(reward(2, false).objCheck->object()->isOn());

    // The order button leads to the shop. The purchase has to wait until the shop is active and
    // lists the goods.
    tap(pass->uiSeasonReward->btnOrder);
    ASSERT_TRUE(waitFor([&] { return shop() && shop()->IsActive() && offerOf(itsGoods); }));
    buy(itsGoods);
    run(3);
    Pilot::press("InterShop.uiTitlebar.buttonBack");
    run(0.5);
    // The purchase has unlocked the premium side, so the same step now gives its second reward.
    take(2, true);
    EXPECT_TRUE(reward(2, true).objCheck->object()->isOn());

    // date() cuts the time off, and the digits added set the clock to shortly after midnight, so
    // that a new day begins.
    const DateTime tomorrow = (service.now() + TimeSpan::days(1)).date();
    type({("/time " + tomorrow.text("yyyyMMdd") + "000100").c_str()});
    // The test asks for no refresh: the open window has to show the new day by itself. The row is
    // looked up again on each pass.
    ASSERT_TRUE(waitFor([&] { return !quest(pass->uiSeasonQuest->uiTableDay, "Warming Up")->complete->isOn(); }, 90));
    EXPECT_EQ(quest(pass->uiSeasonQuest->uiTableDay, "Warming Up")->labelCount->text(), "(0/5)");
    // Only daily quests start over; the weekly one keeps the monsters counted the day before.
    EXPECT_NE(quest(pass->uiSeasonQuest->uiTableWeek, "Peace on the Roads")->labelCount->text(), "(0/200)");
    EXPECT_GE(user().nPoint[+ePOINT::SEASONPASS], points) << "season progress stays; a fight may have added points";
    EXPECT_TRUE(reward(2, true).objCheck->object()->isOn());
}

/*
 * Plays the daily tab of the quest book against a simulated server and compares what the rows show
 * with what the server recorded. The tests start with look(), which fills three daily slots, opens
 * the book and keeps the tab in `daily`; row() and shown() depend on that tab. Points and quest
 * counts exist twice, on the server's player and in the client's GameData, and the two can differ
 * until a message arrives. That is why taps and server calls are often followed by run().
 */
#include "features/quests/UIDailyQuest.h"
#include "../../SampleIds.h"
#include "ui/MessagePopup.h"
#include "WithQuests.h"

namespace
{
using enum eQUESTSLOT;
using enum eQUESTCOUNT;

constexpr int32_t dailyBandits = 3004, dailyWolves = 3005, dailyWu = 3006, fourInADay = 3901;

/// The daily quest tab, with three quests on offer.
class UIDailyQuestTest : public WithQuestWindow
{
protected:
    Ref<UIDailyQuest> daily;

    UIDailyQuestTest()
    {
        MessageBox::Inst();
        // The refresh test relies on these amounts: 100,000 gold less 20,000 leaves 80,000, and
        // 100 rubies less 20 leave 80.
        player.point(ePOINT::GOLD) = 100'000;
        player.point(ePOINT::RUBY) = 100;
        reachLevel(player, 8);
    }
    void look()
    {
        // Without a state the quests count as not accepted, so their rows offer the start button.
        // The slots are filled before beginWith; a test that swaps a slot later calls beginWith
        // again.
        recordOf(QUESTSLOT_DAILY_1) = {.nQuestID = dailyBandits};
        recordOf(QUESTSLOT_DAILY_2) = {.nQuestID = dailyWolves};
        recordOf(QUESTSLOT_DAILY_3) = {.nQuestID = dailyWu};
        beginWith({.nQuestID = letter, .eQuestState = QUESTSTATE_REGIST});
        openBook(1);
        daily = book->uiDailyQuest;
    }
    const Ref<UIDailyQuestItem>& row(size_t i) const { return daily->questItem.at(i); }
    // Lists the quest IDs of the visible rows from top to bottom. Hidden rows are skipped, so an
    // index into this list equals the index for row() only while no earlier row is hidden.
    std::vector<int32_t> shown() const
    {
        std::vector<int32_t> shown;
        for (const auto& row : daily->questItem)
            if (row->isActive()) shown.push_back(row->_qData->QuestID);
        return shown;
    }
};
} // namespace

TEST_F(UIDailyQuestTest, AcceptsCompletesAndRewardsQuest)
{
    look();
    ASSERT_EQ(shown(), (std::vector{dailyBandits, dailyWolves, dailyWu}));
    EXPECT_EQ(row(0)->labelInfoValue->text(), "0/15");
    EXPECT_FALSE(row(0)->btnComplete->isActive() || row(0)->btnReward->isActive());

    tap(row(0)->btnStart);
    EXPECT_FALSE(row(0)->btnStart->isActive());
    EXPECT_EQ(row(0)->labelCompleteTime->text(), "Done by itself in 120 min");
    // The kill is counted on the server, so the label can change only after the update has reached
    // the client.
    server::Quests(player).count(eQUESTTRIGGER::QUESTTRIGGER_KILL_MONSTER_ID, 3002);
    run(0.2);
    EXPECT_EQ(row(0)->labelInfoValue->text(), "1/15");

    const int32_t gold = player.point(ePOINT::GOLD);
    tap(row(0)->btnComplete);
    EXPECT_EQ(MessageBox::top()->labelMessage->text(), "Pay 200 gold to have this quest done at once?");
    Pilot::press("MessagePopup.buttonDatas2.button"); // declines
    run(0.5);
    EXPECT_EQ(player.point(ePOINT::GOLD), gold);
    pay(row(0)->btnComplete);
    EXPECT_EQ(GameData::Inst()->_UserData->nPoint[+ePOINT::GOLD], gold - 200);
    EXPECT_FALSE(row(0)->labelCompleteTime->isActive());
    tap(row(0)->btnReward);
    // Starting from 100,000 gold, for example, the player pays 200, has 99,800, and ends with
    // 100,150 after the reward of 350.
    EXPECT_EQ(player.point(ePOINT::GOLD), gold - 200 + 350);
    EXPECT_EQ(std::ranges::count(shown(), dailyBandits), 0);
    EXPECT_EQ(shown().size(), 3) << "next quest replaces the rewarded one";
    EXPECT_TRUE(row(0)->btnStart->isActive());
    EXPECT_EQ(daily->rewarditem[0]->_textCount->text(), "1 / 4");
}

TEST_F(UIDailyQuestTest, TravelButtonLeadsToHunt)
{
    look();
    EXPECT_FALSE(row(0)->btnWay->isActive());
    tap(row(0)->btnStart);
    EXPECT_EQ(row(0)->btnWay->label->text(), "Willow Ford: go there");
    tap(row(0)->btnWay);
    EXPECT_FALSE(book->IsActive());
    EXPECT_TRUE(waitFor([&] { return recordOf(QUESTSLOT_DAILY_1).nCount[0] > 0; }, 60)) << "character hunts";

    // A short push of the joystick has to end the auto play that the travel button began. The book
    // must then be able to start it again.
    own->JoystickMove({0, 1});
    run(0.5);
    own->JoystickStop();
    run(3);
    EXPECT_FALSE(EntityMyself::GetAuto()) << "manual movement stops auto play";
    openBook(1);
    tap(row(0)->btnWay);
    ASSERT_TRUE(waitFor(EntityMyself::GetAuto, 60));
    run(1);
    const auto& quest = row(0)->_qData;
    // The character may already have killed some of the fifteen, so the loop ends on the quest's
    // state and not after a fixed number of kills. It reads the client's data and therefore also
    // waits for the update.
    while (quest->eQuestState == QUESTSTATE_REGIST) {
        server::Quests(player).count(eQUESTTRIGGER::QUESTTRIGGER_KILL_MONSTER_ID, 3002);
        run(0.1);
    }
    run(1);
    EXPECT_FALSE(EntityMyself::GetAuto()) << "quest is complete";
}

TEST_F(UIDailyQuestTest, BeginnerQuestsAreNotCompletedByTime)
{
    constexpr int32_t ofBeginners = 3001;
    look();
    recordOf(QUESTSLOT_DAILY_1) = {.nQuestID = ofBeginners};
    // Repeated because the slot changed after look() had already called it.
    beginWith({.nQuestID = letter, .eQuestState = QUESTSTATE_REGIST});
    tap(row(0)->btnStart);
    EXPECT_FALSE(row(0)->btnStart->isActive() || row(0)->btnComplete->isActive() ||
                 row(0)->labelCompleteTime->isActive());
    EXPECT_TRUE(row(0)->labelAccepted->isActive());
    // 300 minutes is well past the 120 after which an ordinary daily quest is done by itself, so a
    // hidden reward button shows that time does not count here.
    service.setNow(service.now() + TimeSpan::minutes(300));
    server::Quests(player).renew();
    run(1);
    EXPECT_FALSE(row(0)->btnReward->isActive());
}

TEST_F(UIDailyQuestTest, CompletedQuestsUnlockReward)
{
    // Both sides must agree before the tab opens. Nine quests left of twelve means three done: the
    // slider stands at 3 / 12 = 0.25, and one more quest fulfils the goal of four.
    left(QUESTCOUNT_DAILY) = GameData::Inst()->_UserData->nQuestCount[+QUESTCOUNT_DAILY] = 9;
    look();
    const auto& gift = daily->rewarditem[0];
    const auto isTaken = [&] { return recordOf(QUESTSLOT_DAILY_CLEAR_1).eQuestState == QUESTSTATE_COMPLETE; };
    ASSERT_EQ(recordOf(QUESTSLOT_DAILY_CLEAR_1).nQuestID, fourInADay);
    EXPECT_EQ(daily->sliderReward->value(), 0.25f);
    tap(gift->_btnRecive);
    EXPECT_FALSE(isTaken()) << "reward is not unlocked";
    Pilot::press("InterToolTip.buttonBG"); // closes the preview of the reward
    run(0.5);

    tap(row(1)->btnStart);
    pay(row(1)->btnComplete);
    tap(row(1)->btnReward);
    EXPECT_EQ(gift->_textCount->text(), "4 / 4");
    EXPECT_FALSE(gift->_complete->isActive());
    // The delayed reply leaves time for UpdateData() to refresh the tab while the request is still
    // pending. The gift must nevertheless end up marked as taken.
    service.lag = 1;
    tap(gift->_btnRecive);
    daily->UpdateData();
    run(2);
    EXPECT_TRUE(isTaken());
    EXPECT_TRUE(gift->_complete->isActive());
}

TEST_F(UIDailyQuestTest, ReplacesUnacceptedQuestsForPayment)
{
    look();
    tap(row(1)->btnStart);
    pay(daily->btnUpdate);
    EXPECT_EQ(player.point(ePOINT::GOLD), 80'000);
    pay(daily->btnCashUpdate);
    EXPECT_EQ(player.point(ePOINT::RUBY), 80);
    EXPECT_EQ(shown().at(1), dailyWolves) << "accepted quest stays";
    EXPECT_TRUE(row(1)->btnComplete->isActive());

    // Requests are refused when the accepted quests use up today's limit, or when none are left.
    auto& known = GameData::Inst()->_UserData->nQuestCount[+QUESTCOUNT_DAILY];
    // True if the tap opens a message and sends neither kind of request. The result is stored
    // before the message is closed, because closing it makes way for the next check.
    const auto refuses = [&](const Ref<Button>& button) {
        const int requests =
            service.count<_PACKET_REQUEST_QUEST_REGIST>() + service.count<_PACKET_REQUEST_QUEST_REFRESH>();
        tap(button);
        const bool tells = bool(MessageBox::top());
        if (tells) Pilot::press("MessagePopup.buttonDatas0.button");
        return tells && requests == service.count<_PACKET_REQUEST_QUEST_REGIST>() +
                                        service.count<_PACKET_REQUEST_QUEST_REFRESH>();
    };
    // One quest is accepted but not yet rewarded, so it uses up the one that is left: 1 - 1 = 0.
    // Only the client's count changes, so the refusal has to come from the client.
    known = 1;
    EXPECT_TRUE(refuses(row(0)->btnStart));
    known = 0;
    EXPECT_TRUE(refuses(daily->btnUpdate));
    // With twelve left the limit is no obstacle, so the last refusal can only come from having no
    // unaccepted quest. Row 1 was accepted earlier, hence rows 0 and 2.
    known = 12;
    for (const size_t i : {0, 2}) tap(row(i)->btnStart);
    EXPECT_TRUE(refuses(daily->btnUpdate)) << "no unaccepted quest to replace";
}

TEST_F(UIDailyQuestTest, HidesEmptyPlaces)
{
    look();
    for (int left = 2; left >= 0; --left) {
        tap(row(0)->btnStart);
        pay(row(0)->btnComplete);
        // The scripted reply names no next quest, so the place stays empty. It is built anew in
        // each round because it needs the ID of the quest now in row 0, to which the remaining
        // quests move up.
        service.script<_PACKET_REQUEST_QUEST_REWARD>(server::send(_PACKET_RESPONSE_QUEST_REWARD{
            .nReturnCode = 1, .nQuestID = row(0)->_qData->QuestID, .nQuestCount = player.record.nQuestCount}));
        tap(row(0)->btnReward);
        EXPECT_EQ(std::ssize(shown()), left);
        EXPECT_EQ(daily->labelNoHave->isActive(), left == 0);
    }
}
